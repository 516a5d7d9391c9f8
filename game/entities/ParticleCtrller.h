#pragma once
#include <vector>

#include "framework/Engine.h"

namespace engine {
class ParticleEffect;
}

namespace game {
// Controls the life of an effect: it restarts with each use, stops emitting when its time is over, and returns to its
// pool when the last particle has disappeared.
class ParticleCtrller : public Component {
    COMPONENT(ParticleCtrller, Component)
public:
    void DestroyEffectGradually();
    void DestroyEffect();                             // at once, and without the callback
    void SetMaxTimeUseless() { m_maxTime = ENDLESS; } // until it is ended, or disabled and enabled again
    void ResetMaxTimeUseful(float seconds) { m_maxTime = seconds < 0 ? m_Time : seconds; } // below 0: ends now
    void SetAllLayers(int order); // raises the sorting order of all parts by this much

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
