#pragma once
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/scene/SceneObject.h"

namespace engine {
// Handles the template key "model": "Factory_Wood1". It shows the model at this node and adds the model's own nodes as
// children, each with its meshes: zones, queue points, doors, wheels. A figure gets a child for each joint at the end
// of a limb, such as "R Hand" and "Stack". Nodes named "Solid…" become obstacles. None of this opens the model's file.
bool ReadModelKey(SceneObject& node, std::string_view key, const nlohmann::json& value);

void AddModelNodes(SceneObject& node, std::string_view modelName);
} // namespace engine
