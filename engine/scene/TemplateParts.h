#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include <nlohmann/json_fwd.hpp>

namespace engine {
// The templates that one is made of, each once. Whoever loads them first, one after another, has the whole quickly.
std::vector<std::string> TemplatePartsOf(std::string_view name);

// A template's file, which may have been read ahead; null when there is none.
std::shared_ptr<nlohmann::json> ParseTemplate(const std::string& path);
} // namespace engine
