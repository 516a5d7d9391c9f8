#include "game/records/BattleInfoMgr.h"

#include "framework/core/EventSystem.h"
#include "game/ids/events/Duel.h"
#include "game/records/PlayerInfoMgr.h"

namespace game {
template SaveDocument& DataClassHandler<BattleData>::document();

BattleInfoMgr::BattleInfoMgr()
{
    Load();
    data().ClampLevels();
    UpdateTimedData(); // not in OnDataLoadFinish, where a throwing listener could cost the save file
    EnableAutoSave();
}

void BattleInfoMgr::UpdateTimedData()
{
    const bool isNewDay = BeginsNewDay(data().strFirstStartTime, data().dailyRecord); // may also correct the first day
    data().ClampToToday();
    data().chestData.CheckUpgradeState();
    if (!isNewDay)
        return;
    data().chestData.chestSupplyLeft = BattleChestData::DAILY_SUPPLY;
    Send(Events::OnBattleRankUpdate);
}
} // namespace game
