#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
float MetresToLine(Vec3 place, Vec3 from, Vec3 to); // to the nearest point between these two

// A piece of road. Its children are the waypoints, in driving order.
class Segment : public Component {
    COMPONENT(Segment, Component, nextSegments)
public:
    std::vector<Vec3> GetWayPointPoses() const;
    std::size_t waypointCount() const { return std::size_t(object().childCount()); }
    Vec3 waypoint(std::size_t i) const { return object().child(int(i)).position(); }
    const std::vector<Ref<Segment>>& successors() const { return nextSegments; }
    bool IsOnSegment(Vec3 point, float metres) const; // whether the detour through this point is shorter than that
    Ref<Segment> next() const { return nextSegments.empty() ? nullptr : nextSegments.front(); }

    int id = -1; // index among the segments that cars use
private:
    std::vector<Ref<Segment>> nextSegments;
};
} // namespace game
