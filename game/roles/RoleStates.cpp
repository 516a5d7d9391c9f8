#include "game/roles/RoleStates.h"

#include "framework/core/EventSystem.h"
#include "game/ids/Define.h"
#include "game/ids/events/People.h"
#include "game/roles/RoleBaseCtrller.h"

namespace game {
using engine::Clip, engine::From, engine::PlayingClip;

constexpr float FADE = 0.2f, CHOP_FADE = 0.1f, REST_FADE = 0.3f; // seconds

void RoleState_Idle::Enter(RoleBaseCtrller& role)
{
    if (m_RoleOwnerFSM->layer() == RoleFSMComponent::UpperBody)
        RestArms(role);
    else
        role.animator().Play(RoleFSMComponent::WholeBody,
                             role.isRiding() ? role.clips().ridingClip : role.clips().idleClip(), FADE, From::Here);
}

void RoleState_Idle::RestArms(RoleBaseCtrller& role)
{
    if (m_RoleOwnerFSM->prevRoleState() == RoleStateEnum::Idle)
        return;
    role.animator().FadeLayer(RoleFSMComponent::UpperBody, 0, REST_FADE);
    Send(Events::OnRoleEnterWorkState, role.entityID(), m_StateEnum);
}

void RoleState_Walk::Enter(RoleBaseCtrller& role)
{
    const Asset<Clip>& clip = role.isRiding() ? role.clips().ridingClip : ClipOf(role);
    m_AnimState = role.animator().Play(RoleFSMComponent::WholeBody, clip, FADE, From::Here);
}
void RoleState_Walk::Execute(RoleBaseCtrller& role, float /*seconds*/)
{
    if (m_AnimState)
        m_AnimState->speed = role.isRiding() ? 1 : SpeedOf(role);
}

const Asset<Clip>& RoleState_Walk::ClipOf(const RoleBaseCtrller& role) const { return role.clips().walkClip; }
float RoleState_Walk::SpeedOf(const RoleBaseCtrller& role) const
{
    return role.curSpeed() / Define::ROLE_STANDARD_WALK_SPD;
}
const Asset<Clip>& RoleState_Run::ClipOf(const RoleBaseCtrller& role) const { return role.clips().runClip; }
float RoleState_Run::SpeedOf(const RoleBaseCtrller& role) const { return role.maxSpdUpRatio(); }

void RoleState_Sitting::Enter(RoleBaseCtrller& role)
{
    role.animator().Play(RoleFSMComponent::WholeBody, role.clips().sitClip, FADE);
}

void RoleState_Harvest::Enter(RoleBaseCtrller& role)
{
    PlayingClip& playing = role.animator().Play(m_RoleOwnerFSM->layer(), role.clips().harvestClip, FADE);
    playing.speed = 1.5f;
    Send(Events::OnRoleEnterWorkState, role.entityID(), m_StateEnum);
}

void RoleState_Chopping::Enter(RoleBaseCtrller& role) { Chop(role, role.clips().chopWoodClip); }
void RoleState_Digging::Enter(RoleBaseCtrller& role) { Chop(role, role.clips().chopRockClip); }

void RoleState_Chopping::Chop(RoleBaseCtrller& role, const Asset<Clip>& clip)
{
    constexpr float HIT = 0.46f; // fraction of the clip after which the tool hits
    PlayingClip& playing = role.animator().Play(m_RoleOwnerFSM->layer(), clip, CHOP_FADE);
    playing.speed = playing.seconds() / Define::BLOW_SECONDS;
    m_untilHit = HIT * Define::BLOW_SECONDS;
    Send(Events::OnRoleEnterWorkState, role.entityID(), m_StateEnum);
}

// Hits are timed by the clock, independently of the animation.
void RoleState_Chopping::Execute(RoleBaseCtrller& role, float seconds)
{
    if ((m_untilHit -= seconds) > 0)
        return;
    m_untilHit += Define::BLOW_SECONDS;
    Send(Events::OnRoleChopHit, role.entityID());
}

void RoleState_Checking::Enter(RoleBaseCtrller& role)
{
    m_Role = role;
    role.SetMovableState(false);
    role.animator().Play(RoleFSMComponent::WholeBody, role.clips().checkClip(), FADE).onEnd = {
        this, &RoleState_Checking::OnChecked};
}

void RoleState_Checking::OnChecked()
{
    m_Role->SetMovableState(true);
    m_RoleOwnerFSM->SetState(RoleStateEnum::Idle);
    Send(Events::OnRoleCheckOver, m_Role->entityID());
}
} // namespace game
