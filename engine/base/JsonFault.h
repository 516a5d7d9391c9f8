#pragma once
#include <string>
#include <string_view>

namespace engine {
// Where a comma or bracket is missing: " from line 3 on". "" for a sound text.
std::string JsonFault(std::string_view text);
} // namespace engine
