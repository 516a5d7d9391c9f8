#include "game/trade/Segment.h"

namespace game {
std::vector<Vec3> Segment::GetWayPointPoses() const
{
    constexpr float AXLE = 0.24f; // a truck's origin above the road
    std::vector<Vec3> poses;
    for (int i = 0; i < object().childCount(); ++i) {
        const Vec3 place = object().child(i).position();
        poses.emplace_back(place.x, AXLE, place.z);
    }
    return poses;
}
} // namespace game
