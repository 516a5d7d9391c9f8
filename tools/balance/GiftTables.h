#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace balance {
// A random draw of managers: for gems, for an ad, or as a daily gift.
struct ManagerDraw {
    static constexpr std::string_view IN_SHOP = "4001"; // the cheapest one

    std::int64_t gems = 0;                 // what it costs
    std::vector<std::vector<int>> tickets; // for each winner: if one manager is available, if two are, and so on
    std::int64_t pieces = 0;               // additional coins, in the unit of Gifts::valueOfPieces
};
const ManagerDraw& DrawOf(std::string_view product); // of a product in the shop

// Only one of the members is set.
struct DayGift {
    std::int64_t gems = 0, pieces = 0;
    const ManagerDraw* draw = nullptr;
};
const std::vector<DayGift>& DayGifts();
} // namespace balance
