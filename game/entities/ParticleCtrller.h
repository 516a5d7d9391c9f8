#pragma once
#include <vector>

#include "framework/Engine.h"

namespace engine {
class ParticleEffect;
}

namespace game {
// Leads an effect through its life: it begins anew with each use, emits no more when its time is over, and goes back to
// its pool when the last particle has gone.
class ParticleCtrller : public Component {
    COMPONENT(ParticleCtrller, Component)
public:
    void DestroyEffectGradually();
    void DestroyEffect();                             // at once, and without the callback
    void SetMaxTimeUseless() { m_maxTime = ENDLESS; } // until somebody ends it, or hides it and shows it again
    void ResetMaxTimeUseful(float seconds) { m_maxTime = seconds < 0 ? m_Time : seconds; } // below 0: now
    void SetAllLayers(int order); // draws all of it so much later than its template says

    Run<> overCallback; // once, when it has ended by itself
protected:
    void OnEnable() override;
    void OnFrame(float seconds) override;
private:
    static constexpr float ENDLESS = -1;

    std::vector<Ref<engine::ParticleEffect>> particle_systems;
    float m_Time = 0, m_maxTime = ENDLESS; // seconds
    int m_layer = 0;
};
} // namespace game
