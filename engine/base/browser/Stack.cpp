#include "engine/base/Stack.h"

namespace engine { // a browser writes where things failed into its own log
std::string StackHere() { return ""; }
std::string StackOfThrown(const void*) { return ""; }
} // namespace engine
