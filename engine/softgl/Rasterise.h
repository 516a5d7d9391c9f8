/*
 * Finds the pixels whose centres lie in a triangle, using integer distances to its edges that
 * change by a constant from block to block and from row to row. Rasterise narrows the box to the
 * triangle's extent, prepares the three edges, and calls draw for blocks with at least one pixel
 * inside.
 */
#pragma once
#include <algorithm>
#include <cstdint>

#include "engine/softgl/Pass.h"
#include "engine/softgl/Simd.h"

namespace engine::softgl {
inline __m256i Broadcast(int value) { return _mm256_set1_epi32(value); }
inline __m256i LaneNumbers() { return _mm256_setr_epi32(0, 1, 2, 3, 4, 5, 6, 7); }

// Calls draw(x, y, mask) for the pixels of a triangle in a box, eight pixels of a row at a time.
template <class Draw> void Rasterise(const Triangle& triangle, const Box& box, Draw&& draw)
{
    constexpr int SUBPIXELS = Triangle::SUBPIXELS, MAX_DISTANCE = 1 << 29;
    const auto [lowX, highX] = std::minmax({triangle.x[0], triangle.x[1], triangle.x[2]});
    const auto [lowY, highY] = std::minmax({triangle.y[0], triangle.y[1], triangle.y[2]});
    // The centre of pixel p is at 16p + 8 steps. A lowest x of 8 therefore begins at pixel 0, and
    // one of 9 at (9 + 7) >> 4 = 1.
    const Box inside = Box{(lowX + SUBPIXELS / 2 - 1) >> 4, (lowY + SUBPIXELS / 2 - 1) >> 4,
                           ((highX - SUBPIXELS / 2) >> 4) + 1, ((highY - SUBPIXELS / 2) >> 4) + 1}
                           .clippedTo(box);
    if (inside.isEmpty())
        return;
    // Blocks begin at multiples of the lane count, so the first may start left of the box; the
    // mask removes those lanes.
    const int begin = inside.left & ~(LANES - 1), columns = inside.right - 1 - begin,
              rows = inside.top - 1 - inside.bottom;
    __m256i distances[3], columnSteps[3], rowSteps[3];
    for (int i = 0; i < 3; ++i) { // distance of a pixel's centre to each edge, positive inside
        const int next = i == 2 ? 0 : i + 1, x = triangle.x[next] - triangle.x[i], y = triangle.y[next] - triangle.y[i];
        const bool isOwned = y > 0 || (y == 0 && x < 0); // pixels exactly on this edge, rather than the neighbour
        // Subtracting 1 puts a centre exactly on an edge that isn't owned outside, so neighbours
        // don't both draw it.
        const std::int64_t distance = std::int64_t(x) * (SUBPIXELS * inside.bottom + SUBPIXELS / 2 - triangle.y[i]) -
                                      std::int64_t(y) * (SUBPIXELS * begin + SUBPIXELS / 2 - triangle.x[i]) - !isOwned;
        // From pixel to pixel the distance changes by multiples of 16. Dividing by 16 and rounding
        // down thus keeps the sign, even for -1, and the steps become plain x and y.
        const int first = int(std::clamp<std::int64_t>(distance >> 4, -MAX_DISTANCE, MAX_DISTANCE));
        // This is the largest distance in the box; if it is negative, no pixel can be inside.
        if (first + std::max(0, -y * columns) + std::max(0, x * rows) < 0)
            return;
        distances[i] = _mm256_add_epi32(Broadcast(first), _mm256_mullo_epi32(Broadcast(-y), LaneNumbers()));
        columnSteps[i] = Broadcast(-y * LANES);
        rowSteps[i] = Broadcast(x);
    }
    for (int y = inside.bottom; y < inside.top; ++y) {
        __m256i a = distances[0], b = distances[1], c = distances[2];
        for (int x = begin; x < inside.right; x += LANES) {
            // The combined sign bit is set where at least one distance is negative.
            const __m256i xs = _mm256_add_epi32(Broadcast(x), LaneNumbers()),
                          outside = _mm256_or_si256(_mm256_or_si256(a, b), c),
                          within = _mm256_and_si256(_mm256_cmpgt_epi32(xs, Broadcast(inside.left - 1)),
                                                    _mm256_cmpgt_epi32(Broadcast(inside.right), xs)),
                          mask = _mm256_andnot_si256(_mm256_srai_epi32(outside, 31), within);
            if (!_mm256_testz_si256(mask, mask))
                draw(x, y, Mask{_mm256_castsi256_ps(mask)});
            a = _mm256_add_epi32(a, columnSteps[0]);
            b = _mm256_add_epi32(b, columnSteps[1]);
            c = _mm256_add_epi32(c, columnSteps[2]);
        }
        for (int i = 0; i < 3; ++i)
            distances[i] = _mm256_add_epi32(distances[i], rowSteps[i]);
    }
}
} // namespace engine::softgl
