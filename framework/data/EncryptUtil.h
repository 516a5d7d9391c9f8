#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// AES-128 in CBC mode, as Base64 text. Key and initial block are made from texts of at least 12 bytes. Nothing proves
// that a text is genuine, and both texts lie beside the saves: this keeps people from editing them by the way, and no
// more.
struct EncryptUtil {
    static std::string AesStr(std::string_view text, std::string_view key, std::string_view iv);
    static std::optional<std::string> UnAesStr(std::string_view text, std::string_view key, std::string_view iv);
    static std::string Base64(std::string_view text);
    // Sums as other programs write them, in small hexadecimal digits. With a key: of both (HMAC), which proves who has
    // written the text. MD5 and SHA1 prove nothing any more; they only compare.
    enum class Sum { MD5, SHA1, SHA256, SHA512 };
    static std::string Digest(std::string_view text, Sum kind = Sum::SHA256);
    static std::string Digest(std::string_view text, std::string_view key, Sum kind = Sum::SHA256);
    // Whether this very text was signed with the private half of a key: Ed25519, key and signature as Base64.
    static bool isSigned(std::string_view text, std::string_view signature, std::string_view publicKey);
};
} // namespace game
