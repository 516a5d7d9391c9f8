#include "game/battle/Battle.h"

#include "game/battle/BattleEquipChangePanel.h"
#include "game/battle/BattleGamingPanel.h"
#include "game/battle/BattleInventoryPanel.h"
#include "game/battle/BattleSettlePanel.h"
#include "game/battle/BattleStartPanel.h"
#include "game/battle/KorvinBattleMgr.h"
#include "game/core/StartSteps.h"

namespace game {
void RegisterBattleTypes()
{
    engine::Classes<Component>::Add<BattleEquipChangeInfo, BattleEquipChangePanel, BattleGameHandler, BattleGamingPanel,
                                    BattleInventoryItem, BattleInventoryPanel, BattleRewardItem, BattleRoleCtrller,
                                    BattleSettlePanel, BattleSlideBar, BattleStartPanel, BattleTreeCtrller>();
    StartSteps::Set(StartStep::Battle, [] { KorvinBattleMgr::S(); });
}
} // namespace game
