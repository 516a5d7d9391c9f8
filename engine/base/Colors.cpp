#include "engine/base/Colors.h"

#include <charconv>

namespace engine {
std::optional<Color> ParseColor(std::string_view text)
{
    if (text.starts_with('#'))
        text.remove_prefix(1);
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
    if (error != std::errc() || end != text.data() + text.size() || (text.size() != 6 && text.size() != 8))
        return std::nullopt;
    if (text.size() == 6)
        bits = bits << 8 | 0xFF;
    return Color(float(bits >> 24), float(bits >> 16 & 0xFF), float(bits >> 8 & 0xFF), float(bits & 0xFF)) / 255.0f;
}
} // namespace engine
