#pragma once
#include <array>
#include <cstdint>

#include "engine/base/Math.h"

namespace engine {
// Per-instance data of a mesh. Thousands of them are uploaded to the graphics card in exactly this layout.
struct MeshInstance {
    std::array<Vec4, 3> rows; // of the matrix from packed vertex positions to the world
    float pose = 0;           // skin: row of joint matrices; plants: x of the feet that bend them; cut: packed normal
    float offset = 0;         // belt: offset of its stripes; plants: z of the feet; cut: distance of the plane
    std::array<std::uint8_t, 4> tint{255, 255, 255, 255};

    void Place(const Mat4& matrix, float step) // step: scale of the packed vertex positions
    {
        for (int r = 0; r < 3; ++r)
            rows[std::size_t(r)] = {matrix[0][r] * step, matrix[1][r] * step, matrix[2][r] * step, matrix[3][r]};
    }
};
} // namespace engine
