#include "game/nature/RainCtrller.h"

#include "engine/tween/Tween.h"
#include "framework/data/AudioMgr.h"
#include "game/entities/EffectControl.h"
#include "game/entities/GameCamMgr.h"

namespace game {
using engine::Seconds;

Routine RainCtrller::Weather()
{
    for (;;) {
        co_await Seconds(m_Pause);
        co_await StartShower();
    }
}

Routine RainCtrller::StartShower()
{
    constexpr float DARKENS = 1.5f, CLEARS = 2.5f; // seconds
    AudioMgr::S().PlaySound(m_Sound);
    FadeClouds(m_Clouds, DARKENS);
    m_Drops = EffectControl::S().PlayPosEffect(m_Effect, position());
    co_await Seconds(m_Seconds);
    FadeClouds(0, CLEARS);
}

void RainCtrller::FadeClouds(float amount, float seconds)
{
    engine::Animate(*this, m_clouds, amount, seconds, [this](float current) {
        m_clouds = current;
        if (const Ref<engine::Camera> camera = GameCamMgr::S().mainCam())
            camera->clouds = current;
    });
}

// Clears the sky when the island is unloaded.
void RainCtrller::OnDisable()
{
    if (const Ref<engine::Camera> camera = GameCamMgr::S().mainCam())
        camera->clouds = 0;
}

void RainCtrller::OnFrame(float)
{
    const Ref<SceneObject> player = GameCamMgr::S().player();
    if (m_Drops && player)
        m_Drops->object().SetPosition(player->position());
}
} // namespace game
