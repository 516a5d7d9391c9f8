#pragma once
#include "game/ids/panels/Declare.h"

// Panels that the buttons of the main screen open.
namespace game::Panels {
PANEL(SettingPanel);
PANEL(MapPanel);
PANEL(MapLevelPanel);
PANEL(MapLevelConfirmPanel);
PANEL(LevelUpPanel);
PANEL(PostcardPanel);
} // namespace game::Panels
