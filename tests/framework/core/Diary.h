#pragma once
#include <string>
#include <utility>
#include <vector>

namespace game {
inline std::vector<std::string> s_diary;
inline std::vector<std::string> Diary() { return std::exchange(s_diary, {}); } // what happened since the last question
} // namespace game
