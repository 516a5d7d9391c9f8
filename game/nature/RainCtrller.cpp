#include "game/nature/RainCtrller.h"

#include "framework/core/EventSystem.h"
#include "framework/data/AudioMgr.h"
#include "game/entities/EffectControl.h"
#include "game/entities/GameCamMgr.h"
#include "game/ids/events/Trade.h"

namespace game {
using engine::Seconds;

Routine RainCtrller::Weather()
{
    for (;;) {
        co_await Seconds(m_Pause);
        co_await Pour();
    }
}

Routine RainCtrller::Pour()
{
    AudioMgr::S().PlaySound(m_Sound);
    m_Drops = EffectControl::S().PlayPosEffect(m_Effect, position());
    co_await Seconds(m_Seconds);
    Send(Events::OnRainForceGrow);
}

void RainCtrller::OnFrame(float)
{
    const Ref<SceneObject> player = GameCamMgr::S().player();
    if (m_Drops && player)
        m_Drops->object().SetPosition(player->position());
}
} // namespace game
