#pragma once
#include "engine/animation/Animator.h"
#include "framework/Engine.h"

namespace game {
// One of the two in a duel, to look at.
class BattleRoleCtrller : public Component {
    COMPONENT(BattleRoleCtrller, Component, m_Body, idleClip, chopRightClip, winClip, loseClip)
public:
    void LoadBody(int seed); // somebody else, but the same for the same seed
    void Idle() { m_Body->Play(0, idleClip); }
    void Chop() { m_Body->Play(0, chopRightClip); }
    void DoOverAction(bool hasWon); // towards the camera
protected:
    void OnCreate() override { Idle(); }
private:
    Ref<engine::Animator> m_Body;
    Asset<engine::Clip> idleClip, chopRightClip, winClip, loseClip;
};
} // namespace game
