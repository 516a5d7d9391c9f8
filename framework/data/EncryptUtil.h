#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// AES-128 in CBC mode, as Base64 text. Key and initialisation vector are derived from texts of at least 10 bytes. There
// is no authentication, and both texts are stored beside the saves: this only prevents casual editing.
struct EncryptUtil {
    static std::string AesStr(std::string_view text, std::string_view key, std::string_view iv);
    static std::optional<std::string> UnAesStr(std::string_view text, std::string_view key, std::string_view iv);
    static std::string Base64(std::string_view text);
    // Digests in the usual lower-case hexadecimal form. With a key: an HMAC, which proves who wrote the text. MD5 and
    // SHA1 are no longer secure and only good for comparison.
    enum class Sum { MD5, SHA1, SHA256, SHA512 };
    static std::string Digest(std::string_view text, Sum kind = Sum::SHA256);
    static std::string Digest(std::string_view text, std::string_view key, Sum kind = Sum::SHA256);
    // Verifies an Ed25519 signature of the text. Key and signature are Base64.
    static bool isSigned(std::string_view text, std::string_view signature, std::string_view publicKey);
};
} // namespace game
