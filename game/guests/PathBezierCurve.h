#pragma once
#include <algorithm>
#include <array>
#include <vector>

#include "engine/base/Math.h"

namespace game {
// A cubic Bézier curve from the first point to the last.
struct PathBezierCurve {
    std::array<engine::Vec3, 4> Points{};

    engine::Vec3 StartPosition() const { return Points.front(); }
    engine::Vec3 EndPosition() const { return Points.back(); }
    engine::Vec3 chord() const { return engine::Direction(StartPosition(), EndPosition()); }

    engine::Vec3 GetSegment(float share) const
    {
        const float t = std::clamp(share, 0.0f, 1.0f), u = 1 - t;
        return u * u * u * Points[0] + 3 * t * u * u * Points[1] + 3 * t * t * u * Points[2] + t * t * t * Points[3];
    }
    std::vector<engine::Vec3> GetSegments(int count) const // without the end
    {
        std::vector<engine::Vec3> points;
        for (int i = 0; i < count; ++i)
            points.push_back(GetSegment(float(i) / float(count)));
        return points;
    }
};
} // namespace game
