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
PANEL(BattleSettlePanel, bool, int,
      float); // has the player won, the stage of his prize, the share of his rock that is left
PANEL(BattleRankPanel);
PANEL(BattleRankRewardPanel, RankSpan);
PANEL(BattleRankGetRewardPanel, int); // the reward's row
} // namespace game::Panels
