#pragma once
#include "engine/navigation/PathQuery.h"
#include "framework/Engine.h"

namespace game {
// Path finding for objects that aren't entities: reports the direction to the next corner, but doesn't move the object.
class RoleAIPath : public Component {
    COMPONENT(RoleAIPath, Component, repathRate, nextWaypointDistance)
public:
    void SetTargetPos(Vec3 target);
    void StopPath();                                   // keeps the current direction
    Vec3 curVelocity() const { return m_CurVelocity; } // length 1, or 0
    bool reachedEndOfPath() const { return m_reachedEnd; }

    Run<> onTargetReachedEvt;
protected:
    void OnCreate() override { m_Query = object().FindOrAdd<engine::PathQuery>(); }
    void OnFrame(float seconds) override;
private:
    void RequestPath();
    void Arrive();

    float repathRate = 0.5f;        // seconds between path queries
    float nextWaypointDistance = 1; // metres within which a corner counts as reached
    Ref<engine::PathQuery> m_Query;
    std::shared_ptr<const engine::Path> m_CurPath;
    Vec3 m_TarPos{0}, m_CurVelocity{0};
    std::size_t m_WaypointIndex = 0;
    float m_sinceRepath = 0;
    bool m_IsPathing = false, m_reachedEnd = false;
};
} // namespace game
