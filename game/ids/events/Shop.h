#pragma once
#include "game/ids/events/Declare.h"

// Gifts, shop and adverts.
namespace game::Events {
EVENT(CheckSignable); // a good moment for the daily gift
EVENT(OnDoSign);
EVENT(OnSignReset);
EVENT(OnCloseSignPanel);
EVENT(OnDailyBonusUpdate);
EVENT(OnUpdateShopFree);
EVENT(OnUpdateGemAddTime);
EVENT(OnUpdateQuickTime);
EVENT(OnUpdateBoostAddTime);
EVENT(OnBoostStateChange, bool); // is it on
EVENT(OnUpdateSubscribe);
EVENT(OnGiftBagPurchased, string);            // product
EVENT(OnClickExchangeItemHint, string, Vec3); // text, place
EVENT(OnShopRewardOver);
EVENT(OnAdPlayed);
EVENT(OnFreqAdLocked, bool); // do adverts for a reward pause
} // namespace game::Events
