#pragma once
#include <string>
#include <vector>

namespace game {
// Returns the inconsistencies of the loaded tables as "table row: reason". The game relies on this and doesn't check
// again.
std::vector<std::string> CheckTables();
} // namespace game
