#pragma once
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

// The hometown.
namespace game::Events {
EVENT(OnHometownResUpdated, ItemTypeEnum);
EVENT(OnHometownBuildingProd, int);       // lane
EVENT(OnHometownBuildingUpgrade, int);    // lane
EVENT(OnHometownBuildingTakeReward, int); // lane
} // namespace game::Events
