#pragma once
#include <cstdint>
#include <string>

namespace game {
enum class ShortType { ShortLine, LongLine }; // "K", "Thousand"

struct LongToShortHelper {
    // Formats amounts for display: "999", "1.23K", "5M". Decimals are truncated, never rounded.
    static std::string Long2ShortStr(std::int64_t number, std::string_view separator = "",
                                     ShortType type = ShortType::ShortLine);
};
} // namespace game
