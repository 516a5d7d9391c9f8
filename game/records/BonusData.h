#pragma once
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace game {
// Gifts, free offers and their waiting times in seconds; -1 is a countdown that never began. BonusMgr lets the time pass.
struct BonusData {
    int leftBonusTime = -1;
    int dailyCount = 0;
    int upgradeDailyCount = 0;
    int upgradeLeftBonusTime = -1;
    engine::DateTime freeShopBonusTime; // from then on it is free again
    int hasFreeMgr = 0;
    int dailyMgrCount = 0;
    engine::DateTime freeMgrBonusTime;
    int dailySubscribeReward = 0;
    std::vector<std::string> giftBags; // product ids
    int dailyGemCount = 15;            // left today
    int dailyGemLeftTime = 0;
    int offlineMinutes = 0; // away, and not yet paid
    RECORD(BonusData, leftBonusTime, dailyCount, upgradeDailyCount, upgradeLeftBonusTime, freeShopBonusTime, hasFreeMgr,
           dailyMgrCount, freeMgrBonusTime, dailySubscribeReward, giftBags, dailyGemCount, dailyGemLeftTime,
           offlineMinutes)

    void ResetDaily();

    // The box with coins
    bool CheckBonusTime();           // is one ready? The first question begins the countdown
    void AddDailyCount();            // one has been taken
    void ResetBonusTimeByOvertime(); // nobody wanted it: the next one comes later
    void TickBonusTime();

    // Coins for an ad, offered with a house's upgrades: each makes the next one wait longer
    void AddUpgradeDailyCount();
    void TickUpgradeLeftTime();

    // What the shop gives away. 0 seconds or less: now
    static constexpr int SHOP_PERIOD = 4 * 3600;
    void SetFreeBonusTime();
    int GetShopFreeBonusLeftTime();
    void SetMgrFreeBonusTime();
    int GetMgrFreeBonusLeftTime();
    void CheckShopBonusFree(); // tells whenever an offer becomes free again

    // Gems of the main screen
    bool AddDailyGemTime(); // false: none are left today
    void CheckDailyGemTime();
private:
    int m_waitingOffers = 2; // none has been told of
};
} // namespace game
