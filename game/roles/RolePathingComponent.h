#pragma once
#include <memory>
#include <vector>

#include "engine/navigation/PathQuery.h"
#include "game/entities/EntityComponent.h"

namespace game {
// Leads its owner to a point, or through several: it tells him each frame where to go next, and once that he is there.
// Where no way leads to a point, the nearest place that he can get to counts as it: better that than a worker who waits
// for ever.
class RolePathingComponent : public EntityComponent {
public:
    RolePathingComponent(engine::PathQuery& query, float repathRate, float nextWaypointDistance);
    void DoTick(float seconds) override;
    void DoClean() override;

    void SetTargetPos(Vec3 target) { SetPath({target}); }
    void SetPath(std::vector<Vec3> targets); // in this order
    void StopPath();                         // he doesn't arrive
    float metresLeft() const;                // until he counts as being there

    Run<Vec3> onMoveDesire; // length 1, or 0 when there is nowhere to go
    Run<> onTargetReachedEvt;
private:
    void Ask();
    void OnPathComplete(std::shared_ptr<const engine::Path> path);
    bool hasReachedEnd(); // of the current path; on the way it takes all corners within reach

    Ref<engine::PathQuery> m_Query;
    float m_RepathRate, m_NextWaypointDistance; // seconds, metres
    std::vector<Vec3> m_TarPoses;
    std::shared_ptr<const engine::Path> m_CurPath;
    std::size_t m_PathingIndex = 0, m_WaypointIndex = 0; // the target that he is on the way to, and the corner
    float m_SinceRepath = 0;
};
} // namespace game
