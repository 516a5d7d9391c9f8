#include "game/core/records/GameData.h"

#include "framework/core/EventSystem.h"
#include "game/core/EventID.h"

namespace game {
void BonusData::ResetDaily()
{
    dailyGemCount = BonusData().dailyGemCount;
    upgradeDailyCount = dailyCount = dailyMgrCount = dailySubscribeReward = 0;
    Send(EventID::OnDailyBonusUpdate);
}

static int SecondsUntil(DateTime moment) { return moment ? int(moment - Clock::now()) : 0; }

int BonusData::GetShopFreeBonusLeftTime() const { return SecondsUntil(freeShopBonusTime); }
int BonusData::GetMgrFreeBonusLeftTime() const { return SecondsUntil(freeMgrBonusTime); }

void BonusData::SetFreeBonusTime()
{
    constexpr double PAUSE = 4 * 3600;
    freeShopBonusTime = Clock::now() + PAUSE;
}

void BonusData::SetMgrFreeBonusTime()
{
    constexpr double PAUSE = 120;
    hasFreeMgr = 1;
    ++dailyMgrCount;
    freeMgrBonusTime = Clock::now() + PAUSE;
}

void SignData::ResetDaily()
{
    signed_ = 0;
    Send(EventID::OnSignReset);
}

void GameData::AddPlayAdCount()
{
    ++playAdTotalCount;
    ++dailyAdCount;
    Send(EventID::OnAdPlayed);
}

void GameData::AddLevel()
{
    ++gameLevel;
    Send(EventID::OnAddLevel);
}
} // namespace game
