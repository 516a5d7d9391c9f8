#include "game/roles/RoleFSMComponent.h"

#include "game/roles/RoleBaseCtrller.h"

namespace game {
void RoleFSMComponent::InitComponent(EntityMonoBase& owner)
{
    EntityComponent::InitComponent(owner);
    m_Machine = std::make_unique<FSMStateMachine<RoleBaseCtrller>>(dynamic_cast<RoleBaseCtrller&>(owner));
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
        state->Enter(dynamic_cast<RoleBaseCtrller&>(*m_Owner));
}

RoleStateEnum RoleFSMComponent::KeyOf(const std::shared_ptr<FSMState<RoleBaseCtrller>>& state)
{
    return state ? static_cast<const RoleFSMState&>(*state).currentStateEnum() : RoleStateEnum::Idle;
}
} // namespace game
