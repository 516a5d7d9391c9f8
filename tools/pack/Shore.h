#pragma once
#include <vector>

namespace engine {
struct Model;
}

// Stores the distance and direction of the shore in each vertex of the sea. The shore is the line where the ground of a
// map meets the water. Land tiles are called land<map>_<column>_<row>.
void FindShore(const std::vector<engine::Model*>& models);
