#pragma once
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

// The hometown.
namespace game::Events {
EVENT(OnHometownResUpdated, ItemTypeEnum);
EVENT(OnHometownBuildingUpgrade, int); // lane
} // namespace game::Events
