#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/ui/RectTransform.h"
#include "game/ids/Ids.h"

// Commands for trying out the game. They aren't part of the players' program.
namespace game {
// Runs a command from the command line, the log window or a test: "coins 5000", "unlock 1001", "panel ShopPanel".
// Returns a message for the developer.
std::string RunCommand(std::string_view line);
struct BadCommand : std::runtime_error { // the message explains the correct usage
    using runtime_error::runtime_error;
};

bool canWalk();                   // the world is ready, and no logo, screen transition or camera movement is running
bool Unlock(BuildingId building); // as if it had been paid for, but without an ad

// Finds a widget by its name, or by a name and the path below it, as in "ShopPanel/column/m_BtnClose".
engine::Ref<engine::SceneObject> FindWidget(std::string_view path);
std::optional<engine::Vec2> ScreenPointOf(const engine::RectTransform& widget); // its middle
void Tap(engine::Vec2 screen);
} // namespace game
