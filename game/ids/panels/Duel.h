#pragma once
#include "game/ids/panels/Declare.h"

namespace game {
enum class RankSpan { Day, Week };
}

namespace game::Panels {
PANEL(BattleInventoryPanel);
PANEL(BattleGetChestPanel);
PANEL(BattleChestUpPanel);
PANEL(BattleEquipChangePanel);
PANEL(BattleStartPanel, int); // stage
PANEL(BattleGamingPanel);
// Whether the player has won, the stage for the prize, the share of the player's rock that is left.
PANEL(BattleSettlePanel, bool, int, float);
PANEL(BattleRankPanel);
PANEL(BattleRankRewardPanel, RankSpan);
PANEL(BattleRankGetRewardPanel, int); // the reward's row
} // namespace game::Panels
