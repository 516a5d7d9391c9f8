#include "game/duel/BattleGuestCtrller.h"

#include "engine/animation/Animator.h"
#include "framework/core/RandomHelper.h"

namespace game {
void BattleGuestCtrller::Cheer(float seconds)
{
    engine::StopRoutines(this);
    Jump(seconds);
}

Routine BattleGuestCtrller::Jump(float seconds)
{
    constexpr float MAX_DELAY = 0.35f; // not all at once
    co_await engine::Seconds(RandomHelper::Range(0.0f, MAX_DELAY));
    Act(m_ClipCheer);
    co_await engine::Seconds(seconds);
    Act(m_Clip);
}

void BattleGuestCtrller::Act(const Asset<engine::Clip>& clip)
{
    constexpr float SLOWEST = 0.85f, QUICKEST = 1.15f; // so that no two move alike
    if (const auto figure = object().FindBelow<engine::Animator>())
        figure->Play(0, clip, 0.2f, engine::From::Here).speed = RandomHelper::Range(SLOWEST, QUICKEST);
}
} // namespace game
