#pragma once
#include "game/entities/EntityComponent.h"

namespace game {
class RoleBaseCtrller;

// A part of somebody who walks, and of nobody else.
class RoleComponent : public EntityComponent {
public:
    void InitComponent(EntityMonoBase& owner) override;
protected:
    RoleBaseCtrller& role() const;
private:
    Ref<RoleBaseCtrller> m_role;
};
} // namespace game
