#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <vector>

#include "engine/base/Rect.h"
#include "framework/core/Helper.h"
#include "framework/extras/core/BigInteger.h"

namespace game {
// A vector of integers. Indices out of range read as 0 and ignore writes; a division by 0 gives zeros.
template <std::size_t N> struct IntVector {
    std::array<int, N> values{};

    static constexpr IntVector zero() { return {}; }
    int operator[](std::size_t i) const { return i < N ? values[i] : 0; }
    void Set(std::size_t i, int value)
    {
        if (i < N)
            values[i] = value;
    }

    friend IntVector operator+(IntVector a, const IntVector& b) { return a.With(b, std::plus()); }
    friend IntVector operator-(IntVector a, const IntVector& b) { return a.With(b, std::minus()); }
    friend IntVector operator-(const IntVector& a) { return a * -1; }
    friend IntVector operator*(IntVector a, int times) { return a.With(Of(times), std::multiplies()); }
    friend IntVector operator*(int times, const IntVector& a) { return a * times; }
    friend IntVector operator/(IntVector a, int by) { return by ? a.With(Of(by), std::divides()) : zero(); }
    friend bool operator==(const IntVector&, const IntVector&) = default;
private:
    static IntVector Of(int value)
    {
        IntVector all;
        all.values.fill(value);
        return all;
    }
    template <class F> IntVector With(const IntVector& other, F merge) const
    {
        IntVector merged;
        std::ranges::transform(values, other.values, merged.values.begin(), merge);
        return merged;
    }
};
using Vector2Int = IntVector<2>;
using Vector3Int = IntVector<3>;

// Angles in degrees.
struct MathHelper {
    static float AngleOfVector(Vec2 v) { return glm::degrees(std::atan2(v.y, v.x)); } // 0 along x, 90 along y
    static float AngleFrom2Position(Vec2 from, Vec2 to) { return AngleOfVector(to - from); }
    static int Angle2AnimDir(float angle) // one of the eight directions that sprites are drawn for
    {
        return angle < -135   ? 3
               : angle < -90  ? 8
               : angle < -45  ? 7
               : angle <= 30  ? 4
               : angle <= 90  ? 5
               : angle <= 150 ? 6
                              : 3;
    }
    static Vec3 EulerFit(Vec3 angles)
    {
        return {Helper::AngleFit(angles.x), Helper::AngleFit(angles.y), Helper::AngleFit(angles.z)};
    }
    static Vec3 IgnoreHeight(Vec3 point) { return {point.x, 0, point.z}; }
    static Vec3 RotatePosAroundPos(Vec3 point, Vec3 centre, float angle) // in the horizontal plane, from x towards z
    {
        const float a = glm::radians(angle), x = point.x - centre.x, z = point.z - centre.z;
        return {centre.x + x * std::cos(a) - z * std::sin(a), point.y, centre.z + x * std::sin(a) + z * std::cos(a)};
    }
    static float Remap(float value, float from, float to, float newFrom, float newTo) // extrapolates beyond the ends
    {
        return (value - from) / (to - from) * (newTo - newFrom) + newFrom;
    }
};

// A rectangle around a centre. Its edges belong to it.
inline engine::Rect Rect2D(float x, float y, float width, float height)
{
    return {Vec2(x, y) - Vec2(width, height) * 0.5f, Vec2(x, y) + Vec2(width, height) * 0.5f};
}

struct ColorGradientHelper {
    static Color CalcualteColor(const std::vector<Color>& colors, float percent) // colours spread evenly from 0 to 1
    {
        if (colors.empty())
            return Color(1);
        const float position = glm::clamp(percent, 0.0f, 1.0f) * float(colors.size() - 1);
        const auto before = std::size_t(position);
        return before + 1 < colors.size() ? glm::mix(colors[before], colors[before + 1], position - float(before))
                                          : colors.back();
    }
};

struct FormulaCaculator {
    // Cost or yield of a level, by the number of a formula; 0 for an unknown one or too few arguments.
    static BigInteger CalcFormulaVal(int type, int level, const std::vector<BigInteger>& args)
    {
        const auto n = [](std::int64_t number) { return BigInteger(number); };
        const std::size_t needed = type == 1 || type == 4 ? 2 : 3;
        if (args.size() < needed)
            return 0;
        const std::int64_t l = level;
        switch (type) {
        case 1: return args[0] + n(l) * args[1];
        case 2: return args[0] + n(l) * args[1] + n(l * (l - 1) / 2) * args[2];
        case 3: return (n(std::int64_t(std::pow(double(l + 1), double(args[1].ToInt64())))) + args[2]) * args[0];
        case 4: return args[0] + args[1] * n(l + 1) * n(l + 1) * n(l + 1) * n(l + 1);
        case 7: return args[0] + args[1] * n(l - 1) + args[2] * n((l - 1) * (l - 2)) / n(2);
        default: return 0;
        }
    }
};
} // namespace game
