#pragma once
#include "game/ids/panels/Declare.h"

// The main screen, and what lies over or under the whole world.
namespace game::Panels {
PANEL(GamingPanel);
PANEL(WorldNormalUIPanel);
PANEL(WorldTopUIPanel);
} // namespace game::Panels
