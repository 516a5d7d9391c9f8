#pragma once
#include <string>
#include <vector>

#include "engine/navigation/PathAgent.h"
#include "engine/ui/Joystick.h"
#include "framework/Engine.h"

namespace game {
// Keeps a group in rows behind its leader, who goes where a stick points or where somebody else leads him.
class GroupMoveCtrller : public Component {
    COMPONENT(GroupMoveCtrller, Component, m_LeaderAgent, m_IsManualCtrl, m_JoystickName, m_ConstantSpdRatio,
              m_FollowResetTime, m_Spacing)
public:
    // In rows of three, the first in the middle of the front one.
    static std::vector<Vec3> FormationAt(Vec3 front, float yaw, std::size_t count, float spacing);
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
    void OnLateFrame(float seconds) override;
private:
    Ref<engine::PathAgent> m_LeaderAgent;
    bool m_IsManualCtrl = true;
    std::string m_JoystickName = engine::Stick::MOVEMENT;
    float m_ConstantSpdRatio = 0.3f; // a slight push is as good as this
    float m_FollowResetTime = 0.3f;  // seconds from one line-up to the next
    float m_Spacing = 1.5f;          // metres
    std::vector<Ref<engine::PathAgent>> m_LstAgents;
    Vec3 m_lastPlace{0}; // of the leader, at the last line-up
    float m_FollowDelay = 0;
};
} // namespace game
