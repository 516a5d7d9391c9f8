#pragma once
#include <string>

#include "framework/Engine.h"

namespace game {
// A widget that the tutorial points at: its panel's name, and its path below that; none for the whole panel.
struct UINodeFinder {
    std::string m_TargetPanel, m_TargetUINode;

    Ref<SceneObject> FindNode() const; // absent while the panel is closed, or the widget hidden or off the screen
};
} // namespace game
