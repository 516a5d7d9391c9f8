#pragma once
#include <string>
#include <vector>

#include "engine/navigation/PathAgent.h"
#include "engine/ui/Joystick.h"
#include "framework/Engine.h"

namespace game {
// Keeps a group in rows behind its leader, and around him while he rests. He goes where a stick points; or he has ways of
// his own, and comes when the player taps on the ground near him.
class GroupMoveCtrller : public Component {
    COMPONENT(GroupMoveCtrller, Component, m_LeaderAgent, m_IsManualCtrl, m_JoystickName, m_ConstantSpdRatio,
              m_FollowResetTime, m_Spacing)
public:
    // In rows of three, the first in the middle of the front one.
    static std::vector<Vec3> FormationAt(Vec3 front, float yaw, std::size_t count, float spacing);
    // The middle, and then so many on each ring, the first of them ahead.
    static std::vector<Vec3> GetPositionListAround(Vec3 middle, const std::vector<float>& distances,
                                                   const std::vector<int>& counts);
    static std::vector<Vec3> GetPositionListAround(Vec3 middle, float distance,
                                                   int count); // one ring, without the middle
    static Vec3 ApplyRotationToVector(Vec3 way, float degrees, Vec3 axis);
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
    void OnLateFrame(float seconds) override;
private:
    void Steer(const engine::Stick& stick, float seconds);
    void AwaitTap(const engine::Stick& stick, float seconds);
    void Call(Vec2 screen);
    void Send(const std::vector<Vec3>& places, std::size_t from);

    Ref<engine::PathAgent> m_LeaderAgent;
    bool m_IsManualCtrl = true;
    std::string m_JoystickName = engine::Stick::MOVEMENT;
    float m_ConstantSpdRatio = 0.3f; // a slight push is as good as this
    float m_FollowResetTime = 0.3f;  // seconds from one line-up to the next
    float m_Spacing = 1.5f;          // metres
    std::vector<Ref<engine::PathAgent>> m_LstAgents;
    Vec3 m_lastPlace{0};       // of the leader, at the last line-up
    bool m_isGathered = false; // they stand around him
    float m_FollowDelay = 0;
    float m_held = -1; // seconds that a finger has rested on the ground; below 0: it steers, or there is none
};
} // namespace game
