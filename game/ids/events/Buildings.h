#pragma once
#include "game/ids/Ids.h"
#include "game/ids/events/Declare.h"

namespace game {
class ShopBuildingCtrller;
} // namespace game

// Buildings.
namespace game::Events {
EVENT(OnBuildingUnlock, Entity, BuildingId); // sent once the building is open
EVENT(OnBuildingActivate, Ref<ShopBuildingCtrller>);
} // namespace game::Events
