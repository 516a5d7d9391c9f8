#pragma once
#include <cmath>

#include "framework/Engine.h"

namespace game {
// Rays behind something precious: they turn for as long as they are there. No tween does it, as that would end with the
// first closing of a panel that is kept.
class TurningRays : public Component {
    COMPONENT(TurningRays, Component, m_object, seconds, clockwise)
public:
    float seconds = 18; // for a round
    bool clockwise = true;
protected:
    void OnFrame(float) override
    {
        const float turn = float(360 * std::fmod(Clock::unscaled() / double(seconds), 1));
        (m_object ? *m_object : object()).SetLocalAngles({0, 0, clockwise ? -turn : turn});
    }
private:
    Maybe<SceneObject> m_object; // what turns; by itself its own
};
} // namespace game
