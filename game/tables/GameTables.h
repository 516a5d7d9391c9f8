#pragma once
#include <functional>
#include <string>
#include <vector>

#include "framework/data/Table.h"

namespace game {
// The game's own tables that are read before the game begins, in the order of reading.
const std::vector<TDTableMetaData>& GameTables();

// Reads them at once, from the texts that `text` gives for their names: for tools and tests.
void LoadGameTables(const std::function<std::string(std::string_view name)>& text);
} // namespace game
