#include "game/characters/RoleStates.h"

#include "game/characters/RoleBaseCtrller.h"
#include "game/core/Define.h"

namespace game {
using engine::From;

constexpr int WHOLE_BODY = 0;
constexpr float FADE = 0.2f;

void RoleState_Idle::Enter(RoleBaseCtrller& role)
{
    role.animator().Play(WHOLE_BODY, role.clips().idleClip(), FADE, From::Here);
}

void RoleState_Walk::Enter(RoleBaseCtrller& role)
{
    m_AnimState = role.animator().Play(WHOLE_BODY, role.clips().walkClip, FADE, From::Here);
}
void RoleState_Walk::Execute(RoleBaseCtrller& role, float /*seconds*/)
{
    if (m_AnimState)
        m_AnimState->speed = role.curSpeed() / Define::ROLE_STANDARD_WALK_SPD;
}

void RoleState_Run::Enter(RoleBaseCtrller& role)
{
    m_AnimState = role.animator().Play(WHOLE_BODY, role.clips().runClip, FADE, From::Here);
}
void RoleState_Run::Execute(RoleBaseCtrller& role, float /*seconds*/)
{
    if (m_AnimState)
        m_AnimState->speed = role.maxSpdUpRatio();
}
} // namespace game
