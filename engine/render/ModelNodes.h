#pragma once
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/scene/SceneObject.h"

namespace engine {
// The template key "model": "Factory_Wood1" shows the model at this node and adds the model's own nodes as children,
// each with what is to be drawn there: zones, queue points, doors, wheels. A figure gets a child for each joint that
// ends a limb, such as "R Hand" and "Stack". Nodes "Solid…" are blocks that nobody walks through. Known without opening
// the model's file.
bool ReadModelKey(SceneObject& node, std::string_view key, const nlohmann::json& value);

void AddModelNodes(SceneObject& node, std::string_view modelName);
} // namespace engine
