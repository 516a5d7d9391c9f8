#pragma once
#include "engine/render/ParticleEffect.h"
#include "framework/Engine.h"

namespace game {
// Sparks in the colour of the currency.
class EffMoneyColorCtrller : public Component {
    COMPONENT(EffMoneyColorCtrller, Component, ps)
public:
    void SetColor(engine::Color color) { ps->SetStartColor(color); }
private:
    Ref<engine::ParticleEffect> ps;
};
} // namespace game
