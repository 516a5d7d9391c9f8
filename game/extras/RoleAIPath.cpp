#include "game/extras/RoleAIPath.h"

namespace game {
void RoleAIPath::SetTargetPos(Vec3 target)
{
    m_TarPos = target;
    m_IsPathing = true;
    RequestPath();
}

void RoleAIPath::StopPath()
{
    m_Query->Cancel();
    m_CurPath = nullptr;
    m_IsPathing = m_reachedEnd = false;
}

void RoleAIPath::RequestPath()
{
    m_sinceRepath = 0;
    m_Query->Request(position(), m_TarPos, {this, [this](std::shared_ptr<const engine::Path> path) {
                                                if (path->points.empty())
                                                    return; // the next query may find a path
                                                m_CurPath = std::move(path);
                                                m_WaypointIndex = 0;
                                            }});
}

void RoleAIPath::Arrive()
{
    m_reachedEnd = true;
    m_IsPathing = false;
    m_CurVelocity = Vec3(0);
    m_CurPath = nullptr;
    onTargetReachedEvt();
}

void RoleAIPath::OnFrame(float seconds)
{
    m_sinceRepath += seconds;
    if (m_IsPathing && m_sinceRepath > repathRate && !m_Query->isPending())
        RequestPath();
    if (!m_CurPath)
        return;
    m_reachedEnd = false;
    const std::vector<Vec3>& corners = m_CurPath->points;
    while (glm::distance(position(), corners[m_WaypointIndex]) < nextWaypointDistance)
        if (++m_WaypointIndex == corners.size())
            return Arrive();
    m_CurVelocity = engine::Direction(position(), corners[m_WaypointIndex]);
}
} // namespace game
