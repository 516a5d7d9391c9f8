#pragma once
#include <array>
#include <cstdint>

#include "engine/base/Math.h"

namespace engine {
// What one drawn mesh has of its own; thousands of them go to the card as they lie here.
struct MeshInstance {
    std::array<Vec4, 3> rows; // of the matrix that takes its packed corners into the world
    float pose = 0;           // skin: the row of joint matrices; plants: x of the feet that part them; cut: normal
    float offset = 0;         // belt: how far its stripes have come; plants: z of the feet; cut: the plane's distance
    std::array<std::uint8_t, 4> tint{255, 255, 255, 255};

    void Place(const Mat4& matrix, float step)
    {
        for (int r = 0; r < 3; ++r)
            rows[std::size_t(r)] = {matrix[0][r] * step, matrix[1][r] * step, matrix[2][r] * step, matrix[3][r]};
    }
};
} // namespace engine
