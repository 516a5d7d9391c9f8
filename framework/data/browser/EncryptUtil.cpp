#include "framework/data/EncryptUtil.h"

#include <array>

namespace game {
namespace {
constexpr std::string_view LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
} // namespace

std::string EncryptUtil::Base64(std::string_view text)
{
    std::string base;
    for (std::size_t i = 0; i < text.size(); i += 3) {
        std::uint32_t bits = 0;
        for (std::size_t k = i; k < i + 3; ++k)
            bits = bits << 8 | (k < text.size() ? static_cast<unsigned char>(text[k]) : 0);
        for (std::size_t k = 0; k < 4; ++k)
            base += i + k <= text.size() ? LETTERS[bits >> (18 - 6 * k) & 63] : '=';
    }
    return base;
}

// Nobody comes by a page's saves by the way: there they aren't enciphered, only written as Base64.
std::string EncryptUtil::AesStr(std::string_view text, std::string_view, std::string_view) { return Base64(text); }

std::optional<std::string> EncryptUtil::UnAesStr(std::string_view text, std::string_view, std::string_view)
{
    if (text.size() % 4)
        return std::nullopt;
    const std::size_t filling = text.ends_with("==") ? 2 : text.ends_with('=');
    std::string bytes;
    std::uint32_t bits = 0;
    for (std::size_t i = 0; i < text.size() - filling; ++i) {
        const std::size_t value = LETTERS.find(text[i]);
        if (value == std::string_view::npos)
            return std::nullopt;
        bits = bits << 6 | std::uint32_t(value);
        if (i % 4)
            bytes += char(bits >> (6 - 2 * (i % 4)) & 255);
    }
    return bytes;
}

bool EncryptUtil::isSigned(std::string_view, std::string_view, std::string_view) { return false; } // not yet
} // namespace game
