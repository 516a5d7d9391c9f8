#include "game/world/World.h"

#include "game/core/StartSteps.h"
#include "game/world/CoinDropBoxCtrller.h"
#include "game/world/ForestAreaCtrller.h"
#include "game/world/GrassBendMgr.h"
#include "game/world/HometownBuildingCtrller.h"
#include "game/world/HometownMgr.h"
#include "game/world/HometownProdCtrller.h"
#include "game/world/OrderEmpCtrller.h"
#include "game/world/PlayerHouses.h"
#include "game/world/SoilBuildingCtrller.h"
#include "game/world/VehicleHouseCtrller.h"

namespace game {
void RegisterWorldTypes()
{
    engine::Classes<Component>::Add<CoinDropBoxCtrller, ForestAreaCtrller, GrassBendMgr, OrderBoatCtrller,
                                    OrderEmpCtrller, PlayerHouseCtrller, RecycleHouseCtrller, SoilBuildingCtrller,
                                    TreeCtrller, VehicleHouseCtrller>();
    engine::Classes<Component>::Add<HometownBuildingCtrller, HometownProdCarCtrller, HometownProdCtrller>();
    StartSteps::Set(StartStep::Hometown, [] { HometownMgr::S(); });
}
} // namespace game
