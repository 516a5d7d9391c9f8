#pragma once
#include <vector>

#include "engine/physics/Body.h"

namespace engine {
// All active bodies, and what happens to them in each frame.
class Bodies {
public:
    static void Enter(Body& body);
    static void Leave(Body& body);

    static void Step(float seconds);
    static void InterpolatePoses(float); // interpolates between the last two poses
    static void Restore(float);
private:
    static std::vector<Body*>& all();
    static void SyncRotation(Body& body);
};
} // namespace engine
