#pragma once
#include <cmath>

#include "framework/Engine.h"

namespace game {
// Rays behind something precious: they turn for as long as they are there. No tween does it, as that would end with the
// first closing of a panel that is kept.
class TurningRays : public Component {
    COMPONENT(TurningRays, Component, seconds)
public:
    float seconds = 18; // for a round
protected:
    void OnFrame(float) override
    {
        object().SetLocalAngles({0, 0, float(-360 * std::fmod(Clock::unscaled() / double(seconds), 1))});
    }
};
} // namespace game
