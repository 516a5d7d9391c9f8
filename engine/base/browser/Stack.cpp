#include "engine/base/Stack.h"

namespace engine { // browsers write stack traces to their own log
std::string currentStack() { return ""; }
std::string StackOfException(const void*) { return ""; }
} // namespace engine
