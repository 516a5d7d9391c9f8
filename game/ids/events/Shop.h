#pragma once
#include "game/ids/events/Declare.h"

// Shop and ads.
namespace game::Events {
EVENT(OnUpdateShopFree); // a free offer has become available or was taken
EVENT(OnUpdateSubscribe);
EVENT(OnGiftBagPurchased, string);            // product
EVENT(OnClickExchangeItemHint, string, Vec3); // text, place
EVENT(OnFreqAdLocked, bool);                  // whether rewarded ads are paused
} // namespace game::Events
