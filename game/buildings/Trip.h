#pragma once
#include <algorithm>

// How fast helpers walk, and about how long they need between two pads. The balance calculation uses these times.
namespace game::Trip {
constexpr float CARRIER_SPEED = 3,
                LATER_CARRIER_SPEED = 1.5f; // metres per second; to a line's first workshop, and to later ones

constexpr float REST_WHEN_FULL = 0.8f; // seconds of real time from the last piece until the helper leaves

constexpr float Seconds(float metresBetweenPads, float speed)
{
    constexpr float STOP_DISTANCE = 0.7f; // metres; how far from each pad the helper stops
    return std::max(0.0f, metresBetweenPads - 2 * STOP_DISTANCE) / speed;
}
} // namespace game::Trip
