#pragma once
#include <string>
#include <utility>
#include <vector>

namespace game {
inline std::vector<std::string> s_diary;
inline std::vector<std::string> Diary() { return std::exchange(s_diary, {}); } // returns and clears the recorded lines
} // namespace game
