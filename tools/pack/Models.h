#pragma once
#include <vector>

#include "engine/assets/PackWriter.h"

// Converts all .glb files into meshes that load quickly and one list of their nodes and clips. Logs broken files and
// returns false if there are any.
bool PackModels(std::vector<engine::PackEntry>& entries);
