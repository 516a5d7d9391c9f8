#pragma once
#include <vector>

#include "engine/base/Math.h"

namespace engine {
class Body;
struct ColliderState;

// Bullet's simulation. It only exists while there is a dynamic body, with all other solid colliders as obstacles.
class Dynamics {
public:
    static void Step(const std::vector<Body*>& bodies, float seconds);
    static void UpdateObstacle(ColliderState& state, bool isActive);
    static Vec3 CentreOfMass(const Body& body);
};
} // namespace engine
