#include "framework/extras/core/AutoRecycleObject.h"

#include "engine/scene/Spawn.h"
#include "framework/core/Timer.h"

namespace game {
void AutoRecycleObject::SetDelayTime(float seconds)
{
    m_DelayTime = seconds;
    Timer::S().Cancel(m_Timer);
    m_Timer = Timer::S().Post2Scale({this, &AutoRecycleObject::Recycle}, seconds);
}

void AutoRecycleObject::OnDisable() { Timer::S().Cancel(m_Timer); }

void AutoRecycleObject::Recycle() { engine::Despawn(object()); }
} // namespace game
