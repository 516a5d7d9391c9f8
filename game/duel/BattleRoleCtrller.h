#pragma once
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/MeshRenderer.h"
#include "framework/Engine.h"

namespace game {
struct BattleEquipmentData;

// The visible figure of one of the two opponents in a duel.
class BattleRoleCtrller : public Component {
    COMPONENT(BattleRoleCtrller, Component, m_Body, m_Gear, idleClip, chopRightClip, winClip, loseClip)
public:
    void LoadBody(); // random looks
    void Wear(const BattleEquipmentData& equipment);
    void Idle() { m_Body->Play(0, idleClip); }
    void Chop() { m_Body->Play(0, chopRightClip); }
    void DoOverAction(bool hasWon); // facing the camera
protected:
    void OnCreate() override { Idle(); }
private:
    void DropTool();

    Ref<engine::Animator> m_Body;
    std::vector<Ref<engine::MeshRenderer>> m_Gear; // in the order of their parts, without the axe
    Asset<engine::Clip> idleClip, chopRightClip, winClip, loseClip;
};
} // namespace game
