#pragma once
#include <functional>
#include <string>
#include <vector>

#include "framework/data/Table.h"

namespace game {
// The game's own tables that are loaded before the game begins, in loading order.
const std::vector<TDTableMetaData>& GameTables();

// Loads them immediately, for tools and tests. `text` returns the content of a table.
void LoadGameTables(const std::function<std::string(std::string_view name)>& text);
} // namespace game
