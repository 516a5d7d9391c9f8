#pragma once
#include <string>

#include "framework/Engine.h"
#include "game/ids/Define.h"

namespace game {
class ParticleCtrller;

// A short shower now and then, wherever the player is. When it is over, all that was felled or cut grows again.
class RainCtrller : public Component {
    COMPONENT(RainCtrller, Component, m_Pause, m_Seconds, m_Clouds, m_Effect, m_Sound)
public:
    Routine Pour();
protected:
    void OnStart() override { Weather(); }
    void OnFrame(float seconds) override;
    void OnDisable() override;
private:
    Routine Weather();
    void Cloud(float much, float seconds);

    float m_Pause = 600, m_Seconds = 9; // from one shower to the next; of each
    float m_Clouds = 1;                 // how much it darkens the light
    std::string m_Effect{Define::EFF_RAIN}, m_Sound = "weather_rain";
    Ref<ParticleCtrller> m_Drops;
    float m_clouds = 0; // now
};
} // namespace game
