#include "game/roles/RoleFSMComponent.h"

#include "game/roles/RoleBaseCtrller.h"

namespace game {
void RoleFSMComponent::InitComponent(EntityMonoBase& owner)
{
    RoleComponent::InitComponent(owner);
    m_Machine = std::make_unique<FSMStateMachine<RoleBaseCtrller>>(role());
}

void RoleFSMComponent::DoTick(float seconds) { m_Machine->UpdateState(seconds); }

void RoleFSMComponent::SetState(RoleStateEnum key)
{
    if (!m_Machine->currentState() || key != roleState())
        m_Machine->SetCurrentStateByID(key);
}

void RoleFSMComponent::EnterAgain()
{
    if (const auto state = m_Machine->currentState())
        state->Enter(role());
}

RoleStateEnum RoleFSMComponent::KeyOf(const std::shared_ptr<FSMState<RoleBaseCtrller>>& state)
{
    return state ? static_cast<const RoleFSMState&>(*state).currentStateEnum() : RoleStateEnum::Idle;
}
} // namespace game
