#include "game/battle/BattleInfoMgr.h"

#include "framework/core/EventSystem.h"
#include "game/core/EventID.h"
#include "game/core/PlayerInfoMgr.h"

namespace game {
BattleInfoMgr::BattleInfoMgr()
{
    Load();
    BeginDay(); // here, so that no listener's fault can cost the document
    data().chestData.CheckUpgradeState();
    EnableAutoSave();
}

void BattleInfoMgr::BeginDay()
{
    if (!BeginsNewDay(data().strFirstStartTime, data().dailyRecord))
        return;
    data().chestData.chestSupplyLeft = BattleChestData::DAILY_SUPPLY;
    Send(EventID::OnBattleRankUpdate);
}
} // namespace game
