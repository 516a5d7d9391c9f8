#pragma once
#include <span>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"
#include "game/shop/CoinReward.h"
#include "game/shop/SignPanel.h"
#include "game/upgrades/Gifts.h"

namespace game {
class CoinDropBoxCtrller;

// Boosts, gifts and free offers: runs their timers, scales their rewards with the player's income, and drops the coin
// box.
class BonusMgr : public TSingleton<BonusMgr> {
public:
    void Init(); // call once, when the world is loaded

    // Coins
    static Gifts gifts();
    static bool areCoinsNeeded(); // false once everything is built; then coins are no longer sold or offered
    static CoinReward coinsOrGems(std::int64_t coins, std::int64_t gems); // gems if coins aren't needed
    // Covers the price of the cheapest upgrade if possible.
    std::int64_t GetUpgradeBonusReward(std::span<const UpgradeId> upgrades) const;

    bool CheckOfflineReward();    // reward for the time away; false: there is none
    Routine OfferOfflineReward(); // the same after returning from the background, once nothing else is open

    void GenBox(bool isTutorialBox = false); // near the player. A tutorial box stays until it is opened
    void CleanBox();
    Ref<SceneObject> box() const; // null if there is none

    const SignItemSO& signItemConf() const { return m_SignDataSO; }
    SignItemConf GiftOf(int day) const;                    // gems instead of coins once coins aren't needed
    static std::int64_t CoinsOf(const SignItemConf& gift); // if paid now; grows with the player's income
private:
    void OnTimerTick();
    void CheckBoostTime();
    void OnDailyBonusUpdate();
    void TickGift();
    void OnDoMapTeleport();
    void HideBox();
    bool hasTutorialBox() const; // the current box belongs to the tutorial
    Routine OfferDailyGift();
    void OnCheckSignable();
    void OpenCalendar(); // unless today's gift has been taken
    void OnDoSign();

    DateTime m_askedDay;   // day on which the calendar was last shown
    int m_giftSeconds = 0; // until the waiting gift expires
    Ref<CoinDropBoxCtrller> m_CurDropBox;
    SignItemSO m_SignDataSO;
};
} // namespace game
