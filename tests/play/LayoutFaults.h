#pragma once
#include <string>

#include "framework/Engine.h"

namespace game {
// Layout faults that a player would notice, one line each; empty if there are none. Positions and sizes depend on the
// window.
std::string FaultsOfTexts(const SceneObject& panel);   // cut off, overlapping, too large or not translated
std::string FaultsOfButtons(const SceneObject& panel); // texts wider than their button or covered by another one
std::string FaultsOfSigns();                           // world signs that cover the HUD, the player or each other
std::string FaultsOfParts(const SceneObject& panel);   // parts that are off the screen or overlap
} // namespace game
