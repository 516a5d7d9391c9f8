#pragma once
#include "engine/animation/Animator.h"
#include "framework/core/FSMStateMachine.h"

namespace game {
class RoleBaseCtrller;

// What the whole body does. The clips run as quickly as the feet need it.
class RoleState_Idle : public FSMState<RoleBaseCtrller> {
public:
    void Enter(RoleBaseCtrller& role) override;
};

class RoleState_Walk : public FSMState<RoleBaseCtrller> {
public:
    void Enter(RoleBaseCtrller& role) override;
    void Execute(RoleBaseCtrller& role, float seconds) override;
private:
    Ref<engine::PlayingClip> m_AnimState;
};

class RoleState_Run : public FSMState<RoleBaseCtrller> {
public:
    void Enter(RoleBaseCtrller& role) override;
    void Execute(RoleBaseCtrller& role, float seconds) override;
private:
    Ref<engine::PlayingClip> m_AnimState;
};
} // namespace game
