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
    ItemTypeEnum made{};
    for (const WarehouseItemData& stock : stocks)
        if (stock.buildId == building) {
            const bool isTaken = factory && stock.type == factory->prodRawType;
            (isTaken ? pile.in : pile.out) = stock.count();
            made = isTaken ? made : stock.type;
        }
    for (const WarehouseItemData& stock : stocks)
        if (stock.type == made && stock.buildId != building)
            pile.after = stock.count();
    const Ref<AbstractUpgradeHandler> pace = factory ? GetUpgradeItem(factory->efficiencyUpId) : nullptr;
    pile.isFetched = pace && VehicleHouseCtrller::paymentGain(*pace) > 0;
    return pile;
}
} // namespace game
