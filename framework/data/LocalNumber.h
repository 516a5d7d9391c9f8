#pragma once
#include <string>

namespace game {
// A number as the player writes it: "1.5" is "1,5" in German.
std::string LocalNumber(std::string number);
} // namespace game
