#pragma once
#include <string>

#include "game/ids/Ids.h"

namespace game {
// In the player's language.
const std::string& NameOf(BuildingId building);
const std::string& NameOfHouse(int lane, int level); // in town; each level has its own name
const std::string& NameOfMap(int map);               // 0: the first
std::string PictureOfMap(int map);
std::string TemplateOfMap(int map);
} // namespace game
