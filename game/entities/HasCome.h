#pragma once
#include <string_view>

namespace game {
// A page begins before it has all islands, the town, the duels and Chinese letters. Says no, and tells the player, while what he
// asks for is still to come; one file of it answers for all.
bool hasCome(std::string_view file);
} // namespace game
