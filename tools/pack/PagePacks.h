#pragma once
#include <string>
#include <vector>

#include "engine/assets/PackWriter.h"

// Files that a web page can start without. Each function moves its files out of the list.
std::vector<engine::PackEntry> TakeTunes(std::vector<engine::PackEntry>& entries);
std::vector<engine::PackEntry> TakeLater(std::vector<engine::PackEntry>& entries); // also what only later islands show
// Files that aren't visible before the player's first steps. The list names those that are.
std::vector<engine::PackEntry> TakeSoon(std::vector<engine::PackEntry>& entries, const std::string& seen);
// Files that aren't needed while the logo is shown.
std::vector<engine::PackEntry> TakePlace(std::vector<engine::PackEntry>& entries);
