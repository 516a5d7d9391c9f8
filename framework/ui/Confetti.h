#pragma once
#include "engine/ui/Image.h"
#include "framework/Engine.h"

namespace game {
// Coloured paper that bursts out each time this is enabled, and then flutters down in front of the elements below.
class Confetti : public engine::Image {
    COMPONENT(Confetti, engine::Image, m_Delay)
public:
    Confetti() { takesTouches = false; }
protected:
    void OnEnable() override { m_begin = Clock::unscaled() + double(m_Delay); }
    void OnFrame(float) override { Redraw(); }
    void Build(engine::FlatMesh& mesh, const engine::MeshContext& context) const override;
private:
    float m_Delay = 0; // seconds
    double m_begin = 0;
};
} // namespace game
