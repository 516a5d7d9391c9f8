#pragma once
#include <string>

#include "framework/Engine.h"
#include "game/ids/Define.h"

namespace game {
class ParticleCtrller;

// Occasional short showers that follow the player.
class RainCtrller : public Component {
    COMPONENT(RainCtrller, Component, m_Pause, m_Seconds, m_Clouds, m_Effect, m_Sound)
public:
    Routine StartShower();
protected:
    void OnStart() override { Weather(); }
    void OnFrame(float seconds) override;
    void OnDisable() override;
private:
    Routine Weather();
    void FadeClouds(float amount, float seconds);

    float m_Pause = 600, m_Seconds = 9; // seconds between showers; duration of each
    float m_Clouds = 1;                 // how much a shower darkens the light
    std::string m_Effect{Define::EFF_RAIN}, m_Sound = "weather_rain";
    Ref<ParticleCtrller> m_Drops;
    float m_clouds = 0; // current value
};
} // namespace game
