#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
// A piece of road. Its children are the waypoints, in driving order.
class Segment : public Component {
    COMPONENT(Segment, Component, nextSegments)
public:
    std::vector<Vec3> GetWayPointPoses() const;
    Ref<Segment> next() const { return nextSegments.empty() ? nullptr : nextSegments.front(); }
private:
    std::vector<Ref<Segment>> nextSegments;
};
} // namespace game
