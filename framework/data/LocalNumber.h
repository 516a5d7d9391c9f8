#pragma once
#include <string>

namespace game {
// Formats a number for the player's language: "1.5" is "1,5" in German.
std::string LocalNumber(std::string number);
std::string LocalPercent(double share, int digits = 1); // 0.125 is "12.5%", in German "12,5 %"
} // namespace game
