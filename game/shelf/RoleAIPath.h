#pragma once
#include "engine/navigation/PathQuery.h"
#include "framework/Engine.h"

namespace game {
// Tells a thing that is no entity which way leads to its target, corner by corner. It moves nothing.
class RoleAIPath : public Component {
    COMPONENT(RoleAIPath, Component, repathRate, nextWaypointDistance)
public:
    void SetTargetPos(Vec3 target);
    void StopPath();                                   // the direction stays as it is
    Vec3 curVelocity() const { return m_CurVelocity; } // one metre long, or nothing
    bool reachedEndOfPath() const { return m_reachedEnd; }

    Run<> onTargetReachedEvt;
protected:
    void OnCreate() override { m_Query = object().FindOrAdd<engine::PathQuery>(); }
    void OnFrame(float seconds) override;
private:
    void Ask();
    void Arrive();

    float repathRate = 0.5f;        // seconds from one question to the next
    float nextWaypointDistance = 1; // metres from which a corner counts as reached
    Ref<engine::PathQuery> m_Query;
    std::shared_ptr<const engine::Path> m_CurPath;
    Vec3 m_TarPos{0}, m_CurVelocity{0};
    std::size_t m_WaypointIndex = 0;
    float m_sinceRepath = 0;
    bool m_IsPathing = false, m_reachedEnd = false;
};
} // namespace game
