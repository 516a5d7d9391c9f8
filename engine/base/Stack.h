#pragma once
#include <string>

namespace engine {
// The current call stack, innermost function first, one per line.
std::string currentStack();

// The call stack at the place where an exception was thrown, or "" if it wasn't the last one. For catch blocks: pass
// the most derived object, dynamic_cast<const void*>(&error).
std::string StackOfException(const void* error);
} // namespace engine
