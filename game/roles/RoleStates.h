#pragma once
#include "game/roles/RoleFSMComponent.h"

namespace game {
// As a state of the upper body, it relaxes the arms after work.
class RoleState_Idle : public RoleFSMState {
public:
    using RoleFSMState::RoleFSMState;
    void Enter(RoleBaseCtrller& role) override;
private:
    void RestArms(RoleBaseCtrller& role);
};

// The clips' speed matches the walking speed.
class RoleState_Walk : public RoleFSMState {
public:
    using RoleFSMState::RoleFSMState;
    void Enter(RoleBaseCtrller& role) override;
    void Execute(RoleBaseCtrller& role, float seconds) override;
protected:
    virtual const Asset<engine::Clip>& ClipOf(const RoleBaseCtrller& role) const;
    virtual float SpeedOf(const RoleBaseCtrller& role) const;
private:
    Ref<engine::PlayingClip> m_AnimState;
};

class RoleState_Run : public RoleState_Walk {
public:
    using RoleState_Walk::RoleState_Walk;
protected:
    const Asset<engine::Clip>& ClipOf(const RoleBaseCtrller& role) const override;
    float SpeedOf(const RoleBaseCtrller& role) const override;
};

class RoleState_Sitting : public RoleFSMState {
public:
    using RoleFSMState::RoleFSMState;
    void Enter(RoleBaseCtrller& role) override;
};

// Also used for shaking trees and fishing, where the arms move the same way.
class RoleState_Harvest : public RoleFSMState {
public:
    using RoleFSMState::RoleFSMState;
    void Enter(RoleBaseCtrller& role) override;
};

// Sends an event for each hit.
class RoleState_Chopping : public RoleFSMState {
public:
    using RoleFSMState::RoleFSMState;
    void Enter(RoleBaseCtrller& role) override;
    void Execute(RoleBaseCtrller& role, float seconds) override;
protected:
    void Chop(RoleBaseCtrller& role, const Asset<engine::Clip>& clip);
private:
    float m_untilHit = 0; // seconds
};

class RoleState_Digging : public RoleState_Chopping {
public:
    using RoleState_Chopping::RoleState_Chopping;
    void Enter(RoleBaseCtrller& role) override;
};

// A manager inspecting something: stands still for one clip.
class RoleState_Checking : public RoleFSMState {
public:
    using RoleFSMState::RoleFSMState;
    void Enter(RoleBaseCtrller& role) override;
private:
    void OnChecked();

    Ref<RoleBaseCtrller> m_Role;
};
} // namespace game
