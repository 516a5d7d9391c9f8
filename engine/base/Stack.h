#pragma once
#include <string>

namespace engine {
// The functions that lead here, the innermost first, a line each.
std::string StackHere();

// Those that led to the place where an exception was thrown; empty when it is too old. For a catch block: the most
// derived object, as dynamic_cast<const void*>(&error) gives it.
std::string StackOfThrown(const void* error);

void SetCaughtLogged(bool isLogged); // what guards catch; by a logger whose level leaves it out
} // namespace engine
