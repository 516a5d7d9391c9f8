#include "game/guests/SmoothAgentMovement.h"

#include <algorithm>

#include "engine/navigation/Navigation.h"
#include "framework/core/RandomHelper.h"
#include "game/entities/GameCamMgr.h"
#include "game/guests/PathBezierCurve.h"

namespace game {
void SmoothAgentMovement::OnStart()
{
    Agent = object().Find<engine::PathAgent>();
    m_home = position();
}

void SmoothAgentMovement::SetDestination(Vec3 point)
{
    const std::vector<Vec3> corners = engine::Navigation::FindPath(position(), point).points;
    PathLocations = corners.size() > 2 ? Smoothed(corners) : corners;
    PathIndex = 0;
    LerpTime = 0;
    m_rest = 4; // before it strolls again
}

// Replaces the straight lines between corners with curves that join smoothly.
std::vector<Vec3> SmoothAgentMovement::Smoothed(const std::vector<Vec3>& corners) const
{
    std::vector<Vec3> points;
    for (std::size_t i = 0; i + 1 < corners.size(); ++i) {
        const Vec3 in = i > 0 ? engine::Direction(corners[i - 1], corners[i]) : Vec3(0);
        const Vec3 out = engine::Direction(corners[i], corners[i + 1]);
        const Vec3 tangent = (in + out) * SmoothingLength;
        const PathBezierCurve bend{{corners[i], corners[i] + tangent, corners[i + 1] - tangent, corners[i + 1]}};
        for (const Vec3 point : bend.GetSegments(SmoothingSections)) // skips steps back
            if (points.empty() || glm::dot(bend.chord(), engine::Direction(points.back(), point)) > SmoothingFactor)
                points.push_back(point);
    }
    points.push_back(corners.back());
    Clean(points);
    return points;
}

// Points too close together would make the agent jitter, and all of them must be on walkable ground.
void SmoothAgentMovement::Clean(std::vector<Vec3>& points) const
{
    constexpr float BESIDE = 1.5f;
    std::vector<Vec3> kept{points.front()};
    for (const Vec3 point : points)
        if (glm::distance(point, kept.back()) > Agent->radius)
            if (const auto place = engine::Navigation::Nearest(point, BESIDE * Agent->radius))
                kept.push_back(*place);
    points = std::move(kept);
}

void SmoothAgentMovement::OnFrame(float seconds)
{
    if (m_StrollRadius > 0 && !GameCamMgr::S().isInView(position()))
        return;
    if (isMoving())
        Follow(seconds);
    else if (m_StrollRadius > 0)
        Stroll(seconds);
}

void SmoothAgentMovement::Stroll(float seconds)
{
    if ((m_rest -= seconds) > 0)
        return;
    const float rest = RandomHelper::Range(1.5f, 5.0f);
    const Vec3 direction(RandomHelper::Range(-1.0f, 1.0f), 0, RandomHelper::Range(-1.0f, 1.0f));
    SetDestination(m_home + m_StrollRadius * direction);
    m_rest = rest;
}

void SmoothAgentMovement::Follow(float seconds)
{
    if (glm::distance(position(), PathLocations[PathIndex]) <= Agent->radius) {
        ++PathIndex;
        LerpTime = 0;
        if (!isMoving())
            return;
    }
    const Vec3 direction = engine::Direction(position(), PathLocations[PathIndex]);
    const float share = std::clamp(LerpTime * TargetLerpSpeed * (1 - Smoothing), 0.0f, 1.0f);
    TargetDirection = glm::mix(TargetDirection, direction, share);
    LerpTime += seconds;
    if (TargetDirection == Vec3(0))
        return;
    Agent->TurnTo(TargetDirection, seconds);
    Agent->Move(TargetDirection * Agent->speed * seconds);
}
} // namespace game
