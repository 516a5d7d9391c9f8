#pragma once
#include <algorithm>

#include "framework/Engine.h"

namespace game {
// Arranges goods on a vehicle in columns, rows and layers.
struct Stack {
    int columns = 1, rows = 1;
    Vec3 pitch{1}; // metres between neighbours: across, up, along

    Stack() = default;
    Stack(float width, float length, Vec3 piece)
        : columns(std::max(1, int(width / piece.x))), rows(std::max(1, int(length / piece.z))), pitch(piece)
    {}

    int layer() const { return columns * rows; }
    Vec3 PlaceOf(int i) const // relative to the middle of the front edge
    {
        const float across = float(i % columns) + 0.5f - 0.5f * float(columns),
                    along = float(i / columns % rows) + 0.5f;
        return pitch * Vec3(across, float(i / layer()), -along);
    }
};
} // namespace game
