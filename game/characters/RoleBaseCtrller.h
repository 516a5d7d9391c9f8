#pragma once
#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "game/characters/RoleAnimSO.h"
#include "game/characters/RoleFSMComponent.h"
#include "game/core/EntityMonoBase.h"

namespace game {
// Everybody who walks. He goes where m_MoveInput points, turns there, and idles, walks or runs as his speed asks for.
class RoleBaseCtrller : public EntityMonoBase {
    COMPONENT(RoleBaseCtrller, EntityMonoBase, m_RoleTypeId, m_WalkSpeed, m_MaxSpeed, m_RotSpd)
public:
    void Register(bool manualActive) override;
    void TickOnActive(float seconds) override;
    virtual void SetupState();

    int roleTypeId() const { return m_RoleTypeId; }
    float maxSpeed() const { return m_MaxSpeed; }
    float curSpeed() const { return glm::length(m_MoveDirection) * maxSpeed(); }
    float maxSpdUpRatio() const { return maxSpeed() / m_OriginMaxPd; }
    RoleStateEnum curStateMain() const { return m_MainFSM ? m_MainFSM->roleState() : RoleStateEnum::Idle; }
    void SetMoveInput(Vec3 direction) { m_MoveInput = direction; } // its length is the share of full speed
    void SetMovableState(bool isMovable) { m_Movable = isMovable; }

    engine::Animator& animator() const { return *m_Animator; }
    const RoleAnimSO& clips() const { return *m_AnimSO; }
protected:
    void OnCreate() override;
    void OnStep(float seconds) override;

    int m_RoleTypeId = -1;
    float m_WalkSpeed = 1.5f, m_MaxSpeed = 5; // metres a second; above the first he runs
private:
    void TurnTo(float yaw, float seconds);

    float m_RotSpd = 1000;   // degrees a second
    float m_OriginMaxPd = 5; // as the template has it
    Vec3 m_MoveInput{0}, m_MoveDirection{0};
    bool m_Movable = true;
    Ref<engine::Body> m_Body;
    Ref<engine::Animator> m_Animator;
    Ref<RoleAnimSO> m_AnimSO;
    Ref<RoleFSMComponent> m_MainFSM;
};
} // namespace game
