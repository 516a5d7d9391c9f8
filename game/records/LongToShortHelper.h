#pragma once
#include <cstdint>
#include <string>

namespace game {
enum class ShortType { ShortLine, LongLine }; // "K", "Thousand"

struct LongToShortHelper {
    // How the game shows amounts: "999", "1.23K", "5M". Decimals are cut off, never rounded.
    static std::string Long2ShortStr(std::int64_t number, std::string_view separator = "",
                                     ShortType type = ShortType::ShortLine);
};
} // namespace game
