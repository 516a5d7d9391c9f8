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
    std::int64_t coins = 0;                // additional ones, as a multiple of the income ratio
};
const ManagerDraw& DrawOf(std::string_view product); // of a product in the shop

constexpr std::string_view FREE_COINS = "3001"; // this product is free every four hours
std::int64_t CoinsOf(std::string_view product); // as a multiple of the income ratio

// Only one of the members is set. The coins are a multiple of the income ratio.
struct DayGift {
    std::int64_t gems = 0, coins = 0;
    const ManagerDraw* draw = nullptr;
};
const std::vector<DayGift>& DayGifts();
} // namespace balance
