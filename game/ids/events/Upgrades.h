#pragma once
#include "game/ids/Ids.h"
#include "game/ids/events/Declare.h"

namespace game::Events {
EVENT(OnUpgradeInfo, UpgradeId, std::int64_t); // upgrade; the price paid
EVENT(OnUpdateUpgradeHand);                    // the tutorial's hand points elsewhere
} // namespace game::Events
