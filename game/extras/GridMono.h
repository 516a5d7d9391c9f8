#pragma once
#include <cmath>

#include "framework/Engine.h"

namespace game {
// Determines the object's cell in the island's grid of one-metre squares.
class GridMono : public Component {
    COMPONENT(GridMono, Component, coord)
public:
    static constexpr int GetIndex(int x, int y) { return x * 10000 + y * 10; }
    int gridIndex() const { return GetIndex(int(coord.x), int(coord.y)); }
    Vec2 GetCoord() { return coord = {std::round(position().x), std::round(position().z)}; } // also stores it
private:
    Vec2 coord{0};
};
} // namespace game
