#include "game/world/World.h"

#include "game/world/ForestAreaCtrller.h"
#include "game/world/GrassBendMgr.h"
#include "game/world/OrderEmpCtrller.h"
#include "game/world/PlayerHouses.h"
#include "game/world/SoilBuildingCtrller.h"
#include "game/world/VehicleHouseCtrller.h"

namespace game {
void RegisterWorldTypes()
{
    engine::Classes<Component>::Add<ForestAreaCtrller, GrassBendMgr, OrderBoatCtrller, OrderEmpCtrller, PlayerHouseCtrller,
                                    RecycleHouseCtrller, SoilBuildingCtrller, TreeCtrller, VehicleHouseCtrller>();
}
} // namespace game
