#include "game/records/BattleInfoMgr.h"

#include "framework/core/EventSystem.h"
#include "game/ids/EventID.h"
#include "game/records/PlayerInfoMgr.h"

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
