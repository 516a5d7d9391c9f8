#include "game/production/Production.h"

#include "game/buildings/BuildingLockComponent.h"
#include "game/production/FactoryBuildingCtrller.h"
#include "game/production/FactoryMachineCtrller.h"

namespace game {
void RegisterProductionTypes()
{
    engine::Classes<Component>::Add<BuildingCtrller, BuildingLockItem, BuildingTrigger, FactoryBuildingCtrller,
                                    RawItemWarehouseCtrller>();
    RegisterMachines();
}
} // namespace game
