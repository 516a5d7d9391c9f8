#pragma once
#include <vector>

namespace engine {
struct Model;
}

// Tells each corner of the sea how far, and in which direction, the shore lies: the line where the ground of its map
// cuts the water. Tiles of land are called land<map>_<column>_<row>.
void FindShore(const std::vector<engine::Model*>& models);
