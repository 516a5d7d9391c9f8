#pragma once
#include "game/ids/panels/Declare.h"

// Gifts and boosts.
namespace game::Panels {
PANEL(SignPanel);
PANEL(BonusPanel);
PANEL(BonusGuidePanel);
PANEL(BigMoneyPanel);
PANEL(QuickenPanel);
PANEL(OfflinePanel, int); // minutes
} // namespace game::Panels
