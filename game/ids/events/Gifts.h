#pragma once
#include "game/ids/events/Declare.h"

// Gifts and boosts.
namespace game::Events {
EVENT(CheckSignable); // a good moment for the daily gift
EVENT(OnDoSign);
EVENT(OnSignReset);
EVENT(OnCloseSignPanel);
EVENT(OnDailyBonusUpdate);
EVENT(OnUpdateGemAddTime);
EVENT(OnUpdateQuickTime);
EVENT(OnUpdateBoostAddTime);
EVENT(OnBoostStateChange, bool); // whether it is on
} // namespace game::Events
