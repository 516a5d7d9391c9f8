#pragma once
#include <algorithm>
#include <cstdint>

namespace game {
// What gifts and adverts pay. Their formulas count in pieces of the dearest goods. Late, when those buy next to nothing,
// it is what work brings in some time: gifts themselves don't count, or they would feed each other.
struct Gifts {
    std::int64_t dearest = 2; // what a piece sells for
    std::int64_t wage = 0;    // coins a minute by work

    std::int64_t ofStar() const { return std::max(5 * dearest, wage * 3 / 5); } // an advert pays it five times
    std::int64_t ofBox() const { return std::max(5 * dearest, wage * 3 / 2); }  // an advert pays it two to five times
    std::int64_t forUpgrade(std::int64_t cheapest) const                        // an advert pays it once
    {
        const int pieces = cheapest < 60 * dearest ? 60 : cheapest < 90 * dearest ? 90 : 120;
        return std::max(pieces * dearest, 4 * wage);
    }
};
} // namespace game
