#include "game/characters/RoleFSMComponent.h"

#include "game/characters/RoleBaseCtrller.h"

namespace game {
void RoleFSMComponent::InitComponent(EntityMonoBase& owner)
{
    EntityComponent::InitComponent(owner);
    m_Machine = std::make_unique<FSMStateMachine<RoleBaseCtrller>>(dynamic_cast<RoleBaseCtrller&>(owner));
}

void RoleFSMComponent::DoTick(float seconds)
{
    m_Machine->UpdateState(seconds);
}

void RoleFSMComponent::RegisterState(RoleStateEnum key, std::shared_ptr<FSMState<RoleBaseCtrller>> state)
{
    m_Machine->stateFactory().RegisterState(key, std::move(state));
}

void RoleFSMComponent::SetState(RoleStateEnum key, bool force)
{
    if (m_Machine->currentState() && !force && key == m_RoleState)
        return;
    if (force)
        m_Machine->SetCurrentState(nullptr);
    if (m_Machine->SetCurrentStateByID(key))
        m_RoleState = key;
}
} // namespace game
