#pragma once
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

// The hometown.
namespace game::Events {
EVENT(OnHometownResUpdated, ItemTypeEnum);
EVENT(OnHometownBuildingUpgrade, int);    // lane
EVENT(OnHometownBuildingTakeReward, int); // lane: its gems were collected
} // namespace game::Events
