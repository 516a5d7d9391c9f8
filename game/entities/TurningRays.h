#pragma once
#include "engine/tween/Tween.h"
#include "framework/Engine.h"

namespace game {
// Rays behind something precious: they turn for as long as they are there.
class TurningRays : public Component {
    COMPONENT(TurningRays, Component)
protected:
    void OnStart() override
    {
        constexpr float ROUND = 18; // seconds
        engine::RotateBy(object(), {0, 0, -360}, ROUND).With(engine::Ease::Linear).Repeat(-1);
    }
};
} // namespace game
