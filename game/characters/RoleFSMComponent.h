#pragma once
#include <memory>

#include "framework/core/FSMStateMachine.h"
#include "game/core/EntityComponent.h"

namespace game {
class RoleBaseCtrller;

// What a character is doing; the duel's characters know the same list.
enum class RoleStateEnum {
    Idle,
    Walk,
    Run,
    Collect,
    Sitting,
    Check,
    Carrying,
    Harvesting,
    ShakeTree,
    Chopping,
    Digging,
    Fishing,
    Win,
    Lose
};

// Leads a character from one state to the next.
class RoleFSMComponent : public EntityComponent {
public:
    void InitComponent(EntityMonoBase& owner) override;
    void DoTick(float seconds) override;

    void RegisterState(RoleStateEnum key, std::shared_ptr<FSMState<RoleBaseCtrller>> state);
    void SetState(RoleStateEnum key, bool force = false);   // forced: entered again although it is the current one
    RoleStateEnum roleState() const { return m_RoleState; } // Idle as long as there was none
private:
    std::unique_ptr<FSMStateMachine<RoleBaseCtrller>> m_Machine;
    RoleStateEnum m_RoleState = RoleStateEnum::Idle;
};
} // namespace game
