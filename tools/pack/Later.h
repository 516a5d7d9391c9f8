#pragma once
#include <string>
#include <vector>

#include "engine/assets/PackWriter.h"

// Whoever loads the game over a network can begin without these. Each takes its files out of the others.
std::vector<engine::PackEntry> TakeTunes(std::vector<engine::PackEntry>& entries);
std::vector<engine::PackEntry> TakeLater(std::vector<engine::PackEntry>& entries); // and what only later islands show
// And what isn't seen before the first steps; the list names what is.
std::vector<engine::PackEntry> TakeSoon(std::vector<engine::PackEntry>& entries, const std::string& seen);
// And what the logo does without, while it is shown.
std::vector<engine::PackEntry> TakePlace(std::vector<engine::PackEntry>& entries);
