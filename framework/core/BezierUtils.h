#pragma once
#include <cmath>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Points on curves, t from 0 to 1.
struct BezierUtils {
    static Vec3 Calculate2OrderPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2)
    {
        return glm::mix(glm::mix(p0, p1, t), glm::mix(p1, p2, t), t);
    }
    static Vec3 Calculate3OrderPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3)
    {
        return glm::mix(Calculate2OrderPoint(t, p0, p1, p2), Calculate2OrderPoint(t, p1, p2, p3), t);
    }
    static std::vector<Vec3> Get2OrderPoints(int count, Vec3 p0, Vec3 p1, Vec3 p2) // without p0, up to p2
    {
        std::vector<Vec3> points;
        for (int i = 1; i <= count; ++i)
            points.push_back(Calculate2OrderPoint(float(i) / float(count), p0, p1, p2));
        return points;
    }
};

// On the ground around a place, from the x axis towards the z axis.
inline Vec3 GetCirlePosByRadius(Vec3 middle, float degrees, float radius)
{
    const float angle = glm::radians(degrees);
    return middle + Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
}
} // namespace game
