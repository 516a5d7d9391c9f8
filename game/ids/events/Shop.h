#pragma once
#include "game/ids/events/Declare.h"

// Shop and adverts.
namespace game::Events {
EVENT(OnUpdateShopFree); // an offer for nothing has come or was taken
EVENT(OnUpdateSubscribe);
EVENT(OnGiftBagPurchased, string);            // product
EVENT(OnClickExchangeItemHint, string, Vec3); // text, place
EVENT(OnAdPlayed);
EVENT(OnFreqAdLocked, bool); // do adverts for a reward pause
} // namespace game::Events
