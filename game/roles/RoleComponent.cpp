#include "game/roles/RoleComponent.h"

#include "game/roles/RoleBaseCtrller.h"

namespace game {
void RoleComponent::InitComponent(EntityMonoBase& owner)
{
    EntityComponent::InitComponent(owner);
    m_role = dynamic_cast<RoleBaseCtrller&>(owner);
}

RoleBaseCtrller& RoleComponent::role() const { return *m_role; }
} // namespace game
