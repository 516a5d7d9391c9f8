#pragma once
#include <string_view>

namespace game {
// The web version starts before all islands, the town, the duels and the Chinese font have been downloaded. If the part
// that contains this file is still missing, tells the player and returns false.
bool CheckDownloaded(std::string_view file);
} // namespace game
