#pragma once
#include <algorithm>
#include <optional>

#include "engine/base/Math.h"

namespace engine {
// An axis-aligned rectangle; y points up.
struct Rect {
    Vec2 min{0}, max{0};

    Vec2 size() const { return max - min; }
    Vec2 middle() const { return (min + max) * 0.5f; }
    bool isEmpty() const { return !(min.x < max.x && min.y < max.y); }
    bool has(Vec2 point) const { return point.x >= min.x && point.y >= min.y && point.x <= max.x && point.y <= max.y; }
    Vec2 at(Vec2 share) const { return min + size() * share; } // (0, 0) is the lower left corner
    bool operator==(const Rect&) const = default;
};

inline Rect CommonArea(const Rect& a, const Rect& b) { return {glm::max(a.min, b.min), glm::min(a.max, b.max)}; }

// A transform in two dimensions: rotation, scale and offset.
struct Affine {
    Vec2 x{1, 0}, y{0, 1}, at{0};

    bool operator==(const Affine&) const = default;
    Vec2 operator()(Vec2 point) const { return x * point.x + y * point.y + at; }
    Affine operator*(const Affine& inner) const
    {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, (*this)(inner.at)};
    }
    std::optional<Vec2> ApplyInverse(Vec2 point) const // none if the scale is 0
    {
        const float area = x.x * y.y - x.y * y.x;
        if (area == 0)
            return std::nullopt;
        point -= at;
        return Vec2(point.x * y.y - point.y * y.x, point.y * x.x - point.x * x.y) / area;
    }
    Rect Bounds(const Rect& rect) const
    {
        const Vec2 a = (*this)(rect.min), b = (*this)(rect.max);
        const Vec2 c = (*this)({rect.min.x, rect.max.y}), d = (*this)({rect.max.x, rect.min.y});
        return {glm::min(glm::min(a, b), glm::min(c, d)), glm::max(glm::max(a, b), glm::max(c, d))};
    }
};
} // namespace engine
