#pragma once
#include "game/entities/EntityComponent.h"

namespace game {
class RoleBaseCtrller;

// A component that only walking characters can have.
class RoleComponent : public EntityComponent {
public:
    void InitComponent(EntityMonoBase& owner) override;
protected:
    RoleBaseCtrller& role() const;
private:
    Ref<RoleBaseCtrller> m_role;
};
} // namespace game
