#pragma once
#include <string_view>

namespace game {
// The web version starts before all islands, the town, the duels and the Chinese font have been downloaded. Returns
// false and tells the player if a part is still missing; any one file of that part will do.
bool CheckDownloaded(std::string_view file);
} // namespace game
