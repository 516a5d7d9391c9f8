#include "engine/scene/TemplateParts.h"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "engine/assets/Assets.h"

namespace engine {
using nlohmann::json;

std::shared_ptr<json> ParseTemplate(const std::string& path)
{
    if (auto ahead = std::static_pointer_cast<json>(detail::Preloaded::Take(path, typeid(json))))
        return ahead;
    const std::optional<std::string> text = path.empty() ? std::nullopt : Pack::Read(path);
    return text ? std::make_shared<json>(json::parse(*text, nullptr, false, true)) : nullptr;
}

static void CollectParts(const json& from, std::vector<std::string>& parts)
{
    if (const auto use = from.find("use"); use != from.end() && use->is_string())
        if (const auto& name = use->get_ref<const std::string&>(); std::ranges::find(parts, name) == parts.end())
            parts.push_back(name);
    if (const auto children = from.find("children"); children != from.end())
        for (const json& child : *children)
            CollectParts(child, parts);
}

std::vector<std::string> TemplatePartsOf(std::string_view name)
{
    const std::string path = Pack::Find(name, ".json");
    std::shared_ptr<json> parsed = ParseTemplate(path);
    std::vector<std::string> parts;
    if (parsed) {
        CollectParts(*parsed, parts);
        detail::Preloaded::Put(path, typeid(json), std::move(parsed)); // it will be loaded next
    }
    return parts;
}
} // namespace engine
