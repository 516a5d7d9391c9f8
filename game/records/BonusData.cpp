#include "game/records/BonusData.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "framework/core/EventSystem.h"
#include "game/ids/Define.h"
#include "game/ids/events/Gifts.h"
#include "game/ids/events/Shop.h"

namespace game {
constexpr int SHOP_PERIOD = 4 * 3600, MANAGER_PERIOD = 120, GEM_PERIOD = 300; // seconds

void BonusData::ResetDaily()
{
    dailyGemCount = BonusData().dailyGemCount;
    upgradeDailyCount = dailyCount = dailyMgrCount = dailySubscribeReward = 0;
    Send(Events::OnDailyBonusUpdate);
}

bool BonusData::CheckBonusTime()
{
    if (dailyCount >= Define::DAILY_EXTRA_BONUS_LIMIT)
        return false;
    if (leftBonusTime < 0)
        leftBonusTime = Define::DAILY_EXTRA_BONUS_DURATION_SEC;
    return leftBonusTime == 0;
}

void BonusData::AddDailyCount()
{
    ++dailyCount;
    ResetBonusTimeByOvertime();
}

void BonusData::ResetBonusTimeByOvertime()
{
    leftBonusTime = Define::DAILY_EXTRA_BONUS_DURATION_SEC;
    Send(Events::OnDailyBonusUpdate);
}

void BonusData::TickBonusTime()
{
    if (leftBonusTime <= 0 || dailyCount >= Define::DAILY_EXTRA_BONUS_LIMIT)
        return;
    leftBonusTime = std::min(leftBonusTime, Define::DAILY_EXTRA_BONUS_DURATION_SEC) - 1;
    if (leftBonusTime == 0)
        Send(Events::OnDailyBonusUpdate);
}

void BonusData::AddUpgradeDailyCount()
{
    ++upgradeDailyCount;
    upgradeLeftBonusTime = std::min(upgradeDailyCount * Define::UPGRADE_AD_DURATION, Define::UPGRADE_AD_DURATION_MAX);
}

void BonusData::TickUpgradeLeftTime() { upgradeLeftBonusTime = std::max(0, upgradeLeftBonusTime - 1); }

void BonusData::SetFreeBonusTime() { freeShopBonusTime = engine::Clock::now() + SHOP_PERIOD; }

void BonusData::SetMgrFreeBonusTime()
{
    hasFreeMgr = 1;
    ++dailyMgrCount;
    freeMgrBonusTime = engine::Clock::now() + MANAGER_PERIOD;
}

// Caps each wait at its full period. Otherwise a wait started while the clock was ahead would last too long.
static int SecondsUntil(engine::DateTime& moment, int period)
{
    if (!moment)
        return 0;
    moment = std::min(moment, engine::Clock::now() + period);
    return engine::ToInt(moment - engine::Clock::now());
}

int BonusData::GetShopFreeBonusLeftTime() { return SecondsUntil(freeShopBonusTime, SHOP_PERIOD); }
int BonusData::GetMgrFreeBonusLeftTime() { return SecondsUntil(freeMgrBonusTime, MANAGER_PERIOD); }

void BonusData::CheckShopBonusFree()
{
    const int waiting = (GetShopFreeBonusLeftTime() > 0) + (GetMgrFreeBonusLeftTime() > 0);
    if (waiting < std::exchange(m_waitingOffers, waiting))
        Send(Events::OnUpdateShopFree);
}

bool BonusData::AddDailyGemTime()
{
    if (dailyGemCount <= 0)
        return false;
    --dailyGemCount;
    dailyGemLeftTime = GEM_PERIOD;
    return true;
}

void BonusData::CheckDailyGemTime()
{
    if (dailyGemLeftTime <= 0)
        return;
    dailyGemLeftTime = std::min(dailyGemLeftTime, GEM_PERIOD) - 1;
    Send(Events::OnUpdateGemAddTime);
}
} // namespace game
