#pragma once
#include "game/ids/panels/Declare.h"

// The main screen, and what lies over or under the whole world.
namespace game::Panels {
PANEL(LogoPanel, Run<>); // told at once that it stands
PANEL(LoadingPanel);
// For the covered screen, for the moment when it is seen again, and whether the player sails to a new island.
PANEL(CrossPanel, Run<>, std::optional<Run<>>, std::optional<bool>);
PANEL(GamingPanel);
PANEL(WorldNormalUIPanel);
PANEL(WorldTopUIPanel);
} // namespace game::Panels
