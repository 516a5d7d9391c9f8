#pragma once
#include <vector>

#include "engine/base/Math.h"

namespace engine {
class Body;
struct Presence;

// Bullet's world of forces. It exists only while there is a dynamic body; everything solid around is an obstacle in it.
class Dynamics {
public:
    static void Step(const std::vector<Body*>& bodies, float seconds);
    static void Follow(Presence& presence, bool isThere);
    static Vec3 Middle(const Body& body); // of its mass
};
} // namespace engine
