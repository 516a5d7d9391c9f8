#pragma once
#include "engine/render/ParticleEffect.h"
#include "framework/Engine.h"

namespace game {
// Sparks that take the colour of what is paid.
class EffMoneyColorCtrller : public Component {
    COMPONENT(EffMoneyColorCtrller, Component, ps)
public:
    void SetColor(engine::Color color) { ps->SetStartColor(color); }
private:
    Ref<engine::ParticleEffect> ps;
};
} // namespace game
