#pragma once
#include <vector>

#include "engine/physics/Body.h"

namespace engine {
// All active bodies and their part in the frame.
class Bodies {
public:
    static void Enter(Body& body);
    static void Leave(Body& body);

    static void Step(float seconds);
    static void ShowBetween(float); // between the last two poses, by the time that has passed since
    static void Restore(float);
private:
    static std::vector<Body*>& all();
    static void FollowTurn(Body& body);
};
} // namespace engine
