#pragma once
#include <cmath>

#include "framework/Engine.h"

namespace game {
// Rays behind something precious, which turn as long as they exist. This isn't a tween because that would end when a
// cached panel closes for the first time.
class TurningRays : public Component {
    COMPONENT(TurningRays, Component, m_object, seconds, clockwise)
public:
    float seconds = 18; // per turn
    bool clockwise = true;
protected:
    void OnFrame(float) override
    {
        const float turn = float(360 * std::fmod(Clock::unscaled() / double(seconds), 1));
        (m_object ? *m_object : object()).SetLocalAngles({0, 0, clockwise ? -turn : turn});
    }
private:
    Maybe<SceneObject> m_object; // the object to turn; by default its own
};
} // namespace game
