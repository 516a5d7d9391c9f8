#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace balance {
// Managers who come by chance: for gems, for an advert, or as a day's gift.
struct ManagerDraw {
    static constexpr std::string_view IN_SHOP = "4001"; // the cheapest one

    std::int64_t gems = 0;                 // what it costs
    std::vector<std::vector<int>> tickets; // of each who comes, when one can, when two can, and so on
    std::int64_t pieces = 0;               // and coins, as Gifts counts them
};
const ManagerDraw& DrawOf(std::string_view product); // of the shop

// One of them is filled.
struct DayGift {
    std::int64_t gems = 0, pieces = 0;
    const ManagerDraw* draw = nullptr;
};
const std::vector<DayGift>& DayGifts();
} // namespace balance
