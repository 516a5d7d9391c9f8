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
    static std::vector<Vec3> Get3OrderPoints(int count, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3)
    {
        std::vector<Vec3> points;
        for (int i = 1; i <= count; ++i)
            points.push_back(Calculate3OrderPoint(float(i) / float(count), p0, p1, p2, p3));
        return points;
    }
};

// Points spread evenly over a sphere around (0, 0, 0), from bottom to top.
inline std::vector<Vec3> CalualteSphere(int count, float radius)
{
    constexpr float GOLDEN_ANGLE = 2.3999631f; // no two points are directly above each other
    std::vector<Vec3> points;
    for (int i = 0; i < count; ++i) {
        const float height = float(2 * i + 1) / float(count) - 1, width = std::sqrt(1 - height * height);
        const float angle = float(i) * GOLDEN_ANGLE;
        points.push_back(radius * Vec3(width * std::cos(angle), height, width * std::sin(angle)));
    }
    return points;
}

// The same as a grid of `rows` rows with `around` points each.
inline std::vector<Vec3> GenerateSphereVectro3(float radius, int rows, int around)
{
    std::vector<Vec3> points;
    for (int i = 0; i < rows; ++i)
        for (int j = 0; j < around; ++j) {
            const float up = glm::radians(360.0f / float(rows) * float(i));
            const float turn = glm::radians(360.0f / float(around) * float(j));
            points.push_back(radius * Vec3(std::sin(up) * std::cos(turn), std::sin(up) * std::sin(turn), std::cos(up)));
        }
    return points;
}

// A point on a horizontal circle. The angle runs from the x axis towards the z axis.
inline Vec3 GetCirlePosByRadius(Vec3 middle, float degrees, float radius)
{
    const float angle = degrees * 0.0175f; // nearly pi / 180
    return middle + Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
}
} // namespace game
