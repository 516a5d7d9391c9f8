#pragma once
#include "framework/Engine.h"

namespace game {
class ParticleCtrller;

// A short shower now and then, wherever the player is. When it is over, all that was felled or cut grows again.
class RainCtrller : public Component {
    COMPONENT(RainCtrller, Component, m_Pause, m_Seconds)
public:
    Routine Pour();
protected:
    void OnStart() override { Weather(); }
    void OnFrame(float seconds) override;
private:
    Routine Weather();

    float m_Pause = 600, m_Seconds = 9; // from one shower to the next; of each
    Ref<ParticleCtrller> m_Drops;
};
} // namespace game
