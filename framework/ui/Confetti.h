#pragma once
#include "engine/ui/Image.h"
#include "framework/Engine.h"

namespace game {
// Coloured paper that bursts from this place each time that it is switched on, and flutters down over what lies below.
class Confetti : public engine::Image {
    COMPONENT(Confetti, engine::Image, m_Delay)
public:
    Confetti() { isTouched = false; }
protected:
    void OnEnable() override { m_begin = Clock::unscaled() + double(m_Delay); }
    void OnFrame(float) override { Redraw(); }
    void Build(engine::FlatMesh& mesh, const engine::Surroundings& around) const override;
private:
    float m_Delay = 0; // seconds
    double m_begin = 0;
};
} // namespace game
