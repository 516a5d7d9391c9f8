#include "game/core/PlayerInfoMgr.h"

#include "framework/core/CustomExtensions.h"
#include "framework/core/Helper.h"

namespace game {
bool BeginsNewDay(DateTime& firstDay, int& passDay)
{
    if (!firstDay)
        firstDay = Clock::now().date();
    const int today = Clock::now().days() - firstDay.days();
    if (passDay >= today)
        return false;
    passDay = today;
    return true;
}

PlayerInfoMgr::PlayerInfoMgr()
{
    Load();
    ResetDailyData(); // here, so that no listener's fault can cost the document
    EnableAutoSave();
}

void PlayerInfoMgr::ResetDailyData()
{
    GameData& player = data();
    if (!BeginsNewDay(player.strFirstStartTime, player.passDay))
        return;
    player.promotedLevel = -1;
    player.dailySignedAdCount = player.dailyAdCount = 0;
    player.bonusData.ResetDaily();
    player.signData.ResetDaily();
}

void PlayerInfoMgr::SetLastPlayTime()
{
    std::string now = CustomExtensions::GetTimeStamp();
    if (Helper::String2Int64(now) > Helper::String2Int64(data().lastPlayTimeString))
        data().lastPlayTimeString = std::move(now);
}

std::int64_t PlayerInfoMgr::SecondsAway()
{
    const std::string& last = data().lastPlayTimeString;
    return Helper::String2Int64(last) > 0 ? CustomExtensions::GetSecFromTimestamps(last) : 0;
}
} // namespace game
