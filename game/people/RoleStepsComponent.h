#pragma once
#include "game/entities/EntityComponent.h"

namespace game {
// Lets the player hear his feet, each time that one of them lands, and what it lands on. Or his bicycle.
class RoleStepsComponent : public EntityComponent {
public:
    void DoTick(float seconds) override;
private:
    int m_foot = -1; // that carries him; -1: he stands
};
} // namespace game
