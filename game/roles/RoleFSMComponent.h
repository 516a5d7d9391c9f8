#pragma once
#include <memory>

#include "engine/animation/PlayingClip.h"
#include "framework/core/FSMStateMachine.h"
#include "game/roles/RoleComponent.h"

namespace game {
class RoleFSMComponent;

// Activities of a character, also used by the characters in duels.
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

class RoleFSMState : public FSMState<RoleBaseCtrller> {
public:
    RoleFSMState(RoleFSMComponent& owner, RoleStateEnum key) : m_RoleOwnerFSM(owner), m_StateEnum(key) {}
    RoleStateEnum currentStateEnum() const { return m_StateEnum; }
protected:
    Ref<RoleFSMComponent> m_RoleOwnerFSM;
    RoleStateEnum m_StateEnum;
};

// State machine for the whole body or the upper body of a character.
class RoleFSMComponent : public RoleComponent {
public:
    enum Layer { WholeBody, UpperBody }; // of the animator

    explicit RoleFSMComponent(Layer layer) : m_Layer(layer) {}
    void InitComponent(EntityMonoBase& owner) override;
    void DoTick(float seconds) override;

    template <class State> void RegisterState(RoleStateEnum key)
    {
        m_Machine->stateFactory().RegisterState(key, std::make_shared<State>(*this, key));
    }
    void SetState(RoleStateEnum key); // no-op if it is the current state
    void EnterAgain();                // call when the current state needs a different animation

    Layer layer() const { return m_Layer; }
    RoleStateEnum roleState() const { return KeyOf(m_Machine->currentState()); }
    RoleStateEnum prevRoleState() const { return KeyOf(m_Machine->previousState()); }
private:
    static RoleStateEnum KeyOf(const std::shared_ptr<FSMState<RoleBaseCtrller>>& state); // Idle if there is no state

    Layer m_Layer;
    std::unique_ptr<FSMStateMachine<RoleBaseCtrller>> m_Machine;
};
} // namespace game
