#pragma once
#include <string>
#include <vector>

#include "engine/navigation/PathAgent.h"
#include "engine/ui/Joystick.h"
#include "framework/Engine.h"

namespace game {
// Keeps a group in rows behind its leader, or in a ring while the leader rests. The leader follows a joystick, or
// strolls freely and comes when the player taps on the ground nearby.
class GroupMoveCtrller : public Component {
    COMPONENT(GroupMoveCtrller, Component, m_LeaderAgent, m_IsManualCtrl, m_JoystickName, m_ConstantSpdRatio,
              m_FollowResetTime, m_Spacing)
public:
    // In rows of three. `front` is the middle of the first row.
    static std::vector<Vec3> FormationAt(Vec3 front, float yaw, std::size_t count, float spacing);
    // The centre, followed by the given number of points on each ring. Each ring starts straight ahead.
    static std::vector<Vec3> GetPositionListAround(Vec3 middle, const std::vector<float>& distances,
                                                   const std::vector<int>& counts);
    // A single ring, without the centre.
    static std::vector<Vec3> GetPositionListAround(Vec3 middle, float distance, int count);
    static Vec3 ApplyRotationToVector(Vec3 vector, float degrees, Vec3 axis);
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
    void OnLateFrame(float seconds) override;
private:
    void Steer(const engine::StickInput& stick, float seconds);
    void AwaitTap(const engine::StickInput& stick, float seconds);
    void CallLeader(Vec2 screen); // to the tapped place
    void Send(const std::vector<Vec3>& places, std::size_t from);

    Ref<engine::PathAgent> m_LeaderAgent;
    bool m_IsManualCtrl = true;
    std::string m_JoystickName = engine::StickInput::MOVEMENT;
    float m_ConstantSpdRatio = 0.3f; // any slighter push counts as this much
    float m_FollowResetTime = 0.3f;  // seconds between updates of the formation
    float m_Spacing = 1.5f;          // metres
    std::vector<Ref<engine::PathAgent>> m_LstAgents;
    Vec3 m_lastPlace{0};       // of the leader, at the last update
    bool m_isGathered = false; // the group stands around the leader
    float m_FollowDelay = 0;
    float m_held = -1; // seconds for which the stick has been held without moving it; negative: not now
};
} // namespace game
