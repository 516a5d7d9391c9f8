#pragma once
#include <string>
#include <utility>
#include <vector>

namespace game {
inline std::vector<std::string> s_events;

// Returns and clears the recorded events.
inline std::vector<std::string> TakeEvents() { return std::exchange(s_events, {}); }
} // namespace game
