#include "game/goals/Piles.h"

#include "game/records/WorldInfoMgr.h"
#include "game/tables/BuildingTables.h"
#include "game/trade/VehicleHouseCtrller.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
Pile PileAt(BuildingId building)
{
    const auto& stocks = WorldInfoMgr::data().warehouseData.lstWareHouseData;
    const TDFactoryConf* const factory = TDFactoryConfTable::Find(building);
    Pile pile;
    for (const WarehouseItemData& stock : stocks)
        if (stock.buildId == building) {
            const bool isRawMaterial = factory && stock.type == factory->prodRawType;
            (isRawMaterial ? pile.in : pile.out) = stock.count();
        }
    const Ref<AbstractUpgradeHandler> speed = factory ? GetUpgradeItem(factory->efficiencyUpId) : nullptr;
    pile.isFetched = speed && VehicleHouseCtrller::paymentGain(*speed) > 0;
    return pile;
}
} // namespace game
