#pragma once
#include <cstddef>

namespace game {
std::size_t MemoryInUse(); // heap memory in use, in bytes
} // namespace game
