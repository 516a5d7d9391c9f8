#pragma once
#include <cmath>

#include "framework/Engine.h"

namespace game {
// Tells in which square of the island's grid, one metre wide, its object stands.
class GridMono : public Component {
    COMPONENT(GridMono, Component, coord)
public:
    static constexpr int GetIndex(int x, int y) { return x * 10000 + y * 10; }
    int gridIndex() const { return GetIndex(int(coord.x), int(coord.y)); }
    Vec2 GetCoord() { return coord = {std::round(position().x), std::round(position().z)}; } // notes it, too
private:
    Vec2 coord{0};
};
} // namespace game
