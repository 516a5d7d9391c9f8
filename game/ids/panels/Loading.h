#pragma once
#include "game/ids/panels/Declare.h"

// Panels that cover the screen while a world is loading.
namespace game::Panels {
PANEL(LogoPanel, Run<>); // called as soon as it is open
PANEL(LoadingPanel);
// Callbacks for when the screen is covered and when it is visible again; whether the player sails to a new island.
PANEL(CrossPanel, Run<>, std::optional<Run<>>, std::optional<bool>);
} // namespace game::Panels
