#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {
// The templates that one is made of, each once. Whoever loads them first, one after another, has the whole quickly.
std::vector<std::string> TemplatePartsOf(std::string_view name);
} // namespace engine
