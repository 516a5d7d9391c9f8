#pragma once
#include <algorithm>

// How long helpers walk between two pads. Where they stand beside a pad doesn't matter: those who stand nearer walk a
// little slower. The layout can therefore change without affecting prices, and the balance calculation uses the same
// times.
namespace game::Trip {
constexpr float CARRIER_SPEED = 3,
                LATER_CARRIER_SPEED = 1.5f; // metres per second; to a line's first workshop, and to later ones

constexpr float Seconds(float metresBetweenPads, float speed)
{
    constexpr float STOP_DISTANCE = 0.7f; // metres; how far from each pad the helper stops
    return std::max(0.0f, metresBetweenPads - 2 * STOP_DISTANCE) / speed;
}
} // namespace game::Trip
