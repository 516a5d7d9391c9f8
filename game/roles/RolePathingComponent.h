#pragma once
#include <memory>
#include <vector>

#include "engine/navigation/PathQuery.h"
#include "game/entities/EntityComponent.h"

namespace game {
// Guides its owner to one or more points: reports the direction each frame, and the arrival once. If a point can't be
// reached, the nearest reachable place counts instead, so that no worker waits forever.
class RolePathingComponent : public EntityComponent {
public:
    RolePathingComponent(engine::PathQuery& query, float repathRate, float nextWaypointDistance);
    void DoTick(float seconds) override;
    void DoClean() override;

    void SetTargetPos(Vec3 target) { SetPath({target}); }
    void SetPath(std::vector<Vec3> targets); // visited in this order
    void StopPath();                         // without reporting an arrival

    Run<Vec3> onMoveDesire; // length 1, or 0 if there is nowhere to go
    Run<> onTargetReachedEvt;
private:
    void RequestPath();
    void OnPathComplete(std::shared_ptr<const engine::Path> path);
    bool hasReachedEnd(); // of the current path; skips all corners within reach

    Ref<engine::PathQuery> m_Query;
    float m_RepathRate, m_NextWaypointDistance; // seconds, metres
    std::vector<Vec3> m_TarPoses;
    std::shared_ptr<const engine::Path> m_CurPath;
    std::size_t m_PathingIndex = 0, m_WaypointIndex = 0; // current target, and next corner on the way to it
    float m_SinceRepath = 0;
};
} // namespace game
