#pragma once
#include <cstdint>

#include "engine/base/Math.h"

namespace engine {
// For visual effects only. Gameplay uses the game's own generator.
struct Random {
    static float Range(float from, float to);
    static int Range(int from, int below);
    static Vec2 InUnitCircle();
};
} // namespace engine
