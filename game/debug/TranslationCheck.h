#pragma once
#include <string>
#include <vector>

#include "framework/Engine.h"

namespace game {
struct UntranslatedText {
    std::string place, text;
};

// The texts in a template that are never translated: they have no language key, and no component has a field for their
// Text, so no code sets them.
std::vector<UntranslatedText> FindUntranslatedTexts(const SceneObject& root);
} // namespace game
