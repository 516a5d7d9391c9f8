#pragma once
#include "game/ids/panels/Declare.h"

// What covers the screen while a world comes.
namespace game::Panels {
PANEL(LogoPanel, Run<>); // told at once that it stands
PANEL(LoadingPanel);
// For the covered screen, for the moment when it is seen again, and whether the player sails to a new island.
PANEL(CrossPanel, Run<>, std::optional<Run<>>, std::optional<bool>);
} // namespace game::Panels
