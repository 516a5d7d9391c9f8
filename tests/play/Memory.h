#pragma once
#include <cstddef>

namespace game {
std::size_t MemoryInUse(); // bytes that the game has taken and not given back
} // namespace game
