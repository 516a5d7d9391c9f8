#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include <nlohmann/json_fwd.hpp>

namespace engine {
// Names of all templates that this one uses, each once. After loading them one by one, the whole loads quickly.
std::vector<std::string> TemplatePartsOf(std::string_view name);

// Parses a template's file, unless it has been read ahead. Null if there is no such file.
std::shared_ptr<nlohmann::json> ParseTemplate(const std::string& path);
} // namespace engine
