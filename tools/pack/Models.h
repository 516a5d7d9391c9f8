#pragma once
#include <vector>

#include "engine/assets/PackWriter.h"

// Turns all .glb files into meshes that load without work and one list of their nodes and clips. False, after log
// lines, when one is broken.
bool PackModels(std::vector<engine::PackEntry>& entries);
