#pragma once
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

namespace game {
class VehicleCtrller;
struct CustomerRequire;
} // namespace game

// Nature, boats, trucks and customers.
namespace game::Events {
EVENT(OnRainForceGrow); // harvested fields ripen at once; nothing sends it yet
EVENT(OnBoatArrive);
EVENT(OnVehicleGo); // a boat or truck leaves with its load
EVENT(OnVehicleReached, BuildingId, Ref<VehicleCtrller>);
EVENT(OnCustomerRequire, CustomerRequire);
// The customer, and how much of which goods they got.
EVENT(OnCustomerRequireComplete, Entity, int, ItemTypeEnum);
} // namespace game::Events
