#pragma once
#include "game/ids/panels/Declare.h"

// What the main screen's buttons lead to.
namespace game::Panels {
PANEL(SettingPanel);
PANEL(MapPanel);
PANEL(MapLevelPanel);
PANEL(MapLevelConfirmPanel);
PANEL(LevelUpPanel);
PANEL(PostcardPanel);
} // namespace game::Panels
