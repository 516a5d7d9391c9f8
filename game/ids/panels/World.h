#pragma once
#include "game/ids/panels/Declare.h"

// The main screen, and the signs and effects over the world.
namespace game::Panels {
PANEL(GamingPanel);
PANEL(WorldNormalUIPanel);
PANEL(WorldTopUIPanel);
} // namespace game::Panels
