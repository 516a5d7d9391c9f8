#pragma once
#include <algorithm>

// How long helpers are under way. Their places beside the pads have no part in it: who stands nearer walks a little slower.
// So looks can change without prices, and the balance reckons with the same trips.
namespace game::Trip {
constexpr float CARRIER_SPEED = 3,
                LATER_CARRIER_SPEED = 1.5f; // metres a second; to a line's first works, and to others

constexpr float Seconds(float metresBetweenPads, float speed)
{
    constexpr float BESIDE = 0.7f; // metres; he stands so far before each of them
    return std::max(0.0f, metresBetweenPads - 2 * BESIDE) / speed;
}
} // namespace game::Trip
