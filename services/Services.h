#pragma once
#include <vector>

#include "framework/data/Table.h"

namespace game {
void RegisterServiceTypes();
std::vector<TDTableMetaData> ServiceTables(); // read with the game's own, before it begins
} // namespace game
