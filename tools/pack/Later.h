#pragma once
#include <vector>

#include "engine/assets/PackWriter.h"

// Takes out what only the islands after the first one show: whoever loads the game over a network can begin without it.
std::vector<engine::PackEntry> TakeLater(std::vector<engine::PackEntry>& entries);
