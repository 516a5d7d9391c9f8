#include "game/buildings/Segment.h"

#include <algorithm>

namespace game {
float MetresToLine(Vec3 place, Vec3 from, Vec3 to)
{
    const Vec3 line = to - from;
    const float share = glm::dot(place - from, line) / std::max(glm::dot(line, line), 0.01f);
    return glm::distance(place, from + std::clamp(share, 0.0f, 1.0f) * line);
}

bool Segment::IsOnSegment(Vec3 point, float metres) const
{
    const auto placeOf = [&](std::size_t i) { return Vec3(waypoint(i).x, point.y, waypoint(i).z); };
    for (std::size_t i = 0; i + 1 < waypointCount(); ++i) {
        const Vec3 from = placeOf(i), to = placeOf(i + 1);
        if (glm::distance(point, from) + glm::distance(point, to) - glm::distance(from, to) < metres)
            return true;
    }
    return false;
}

std::vector<Vec3> Segment::GetWayPointPoses() const
{
    constexpr float AXLE = 0.24f; // height of a truck's origin above the road
    std::vector<Vec3> poses;
    for (int i = 0; i < object().childCount(); ++i) {
        const Vec3 place = object().child(i).position();
        poses.emplace_back(place.x, AXLE, place.z);
    }
    return poses;
}
} // namespace game
