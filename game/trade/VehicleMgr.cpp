#include "game/trade/VehicleMgr.h"

#include "engine/tween/Tween.h"
#include "framework/core/EventSystem.h"
#include "game/buildings/CollisionAvoidance.h"
#include "game/buildings/FarmMgr.h"
#include "game/ids/events/Trade.h"
#include "game/trade/VehicleCtrller.h"

namespace game {
void VehicleMgr::Init() { m_truck = engine::Assets::Load<engine::Template>("Pre_Car_Truck1"); }

void VehicleMgr::RequestVehicle(BuildingId houseId, Segment& segment)
{
    const std::vector<Vec3> road = segment.GetWayPointPoses();
    if (!m_truck || road.empty())
        return;
    if (!CollisionAvoidance::isFree(road.front(), road.back())) {
        constexpr float DELAY = 1; // seconds
        engine::Delay(segment, DELAY,
                      {&segment, [this, houseId](Segment* target) { RequestVehicle(houseId, *target); }});
        return;
    }
    VehicleCtrller& truck = *Instantiate(m_truck, FarmMgr::S().TrsWolrd()).Find<VehicleCtrller>();
    truck.object().SetPosition(road.front());
    truck.object().SetAngles({0, engine::Yaw(road.back() - road.front()), 0});
    truck.Register(false);
    truck.PathMove(
        road, {&truck, [houseId](VehicleCtrller* arrived) { Send(Events::OnVehicleReached, houseId, Ref(*arrived)); }});
}
} // namespace game
