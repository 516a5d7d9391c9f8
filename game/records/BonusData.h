#pragma once
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace game {
// Gifts, free offers and their waiting times in seconds; -1 means a countdown never started. BonusMgr ticks them.
struct BonusData {
    int leftBonusTime = -1;
    int dailyCount = 0;
    int upgradeDailyCount = 0;
    int upgradeLeftBonusTime = -1;
    engine::DateTime freeShopBonusTime; // when the offer is free again
    int hasFreeMgr = 0;
    int dailyMgrCount = 0;
    engine::DateTime freeMgrBonusTime;
    int dailySubscribeReward = 0;
    std::vector<std::string> giftBags; // product ids
    int dailyGemCount = 15;            // remaining today
    int dailyGemLeftTime = 0;
    int offlineMinutes = 0; // time away that hasn't been paid for yet
    RECORD(BonusData, leftBonusTime, dailyCount, upgradeDailyCount, upgradeLeftBonusTime, freeShopBonusTime, hasFreeMgr,
           dailyMgrCount, freeMgrBonusTime, dailySubscribeReward, giftBags, dailyGemCount, dailyGemLeftTime,
           offlineMinutes)

    void ResetDaily();

    // Coin box
    bool CheckBonusTime();           // is one ready? The first call starts the countdown
    void AddDailyCount();            // call when a box was taken
    void ResetBonusTimeByOvertime(); // call when a box was ignored: restarts the countdown
    void TickBonusTime();

    // Coins for watching an ad, offered next to a building's upgrades. Each one lengthens the wait for the next.
    void AddUpgradeDailyCount();
    void TickUpgradeLeftTime();

    // Free shop offers. 0 seconds or less: available now
    void SetFreeBonusTime();
    int GetShopFreeBonusLeftTime();
    void SetMgrFreeBonusTime();
    int GetMgrFreeBonusLeftTime();
    void CheckShopBonusFree(); // sends an event whenever an offer becomes free again

    // Free gems on the main screen
    bool AddDailyGemTime(); // false: none left today
    void CheckDailyGemTime();
private:
    int m_waitingOffers = 2; // at the last check; starts at the maximum, so offers that are already free are reported
};
} // namespace game
