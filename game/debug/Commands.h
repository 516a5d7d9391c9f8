#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/ui/RectTransform.h"
#include "game/ids/Ids.h"

// What helps to try the game out. The program that players get never calls anything here, and so doesn't carry it.
namespace game {
// One list of commands for the command line, the log window and tests: "coins 5000", "unlock 1001", "panel ShopPanel".
// The answer is for whoever typed it.
std::string RunCommand(std::string_view line);
struct BadCommand : std::runtime_error { // tells what would have been right
    using runtime_error::runtime_error;
};

bool canWalk();                   // the world stands, and logo, curtains and the camera's rides are over
bool Unlock(BuildingId building); // as if it had been paid, and nobody shows an advert for it

// By name, or by a name and the path below it, as in "ShopPanel/column/m_BtnClose".
engine::Ref<engine::SceneObject> FindWidget(std::string_view path);
std::optional<engine::Vec2> ScreenPointOf(const engine::RectTransform& widget); // its middle
void Tap(engine::Vec2 screen);
} // namespace game
