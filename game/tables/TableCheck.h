#pragma once
#include <string>
#include <vector>

namespace game {
// What is wrong between the loaded tables, as "table row: reason". The game trusts them and doesn't ask again.
std::vector<std::string> CheckTables();
} // namespace game
