#include "game/tables/Crew.h"

#include "game/tables/BuildingTables.h"
#include "game/tables/ShopTables.h"

namespace game {
Crew CrewOf(BuildingId building)
{
    if (const TDFactoryConf* const factory = TDFactoryConfTable::Find(building))
        return {factory->workerCountUpId, factory->workerPackUpId, factory->efficiencyUpId, factory->workerType};
    if (const TDStoreConf* const store = TDStoreConfTable::Find(building))
        return {store->workerCountUpId, store->workerPackUpId, {}, store->workerType};
    if (const TDShopConf* const shop = TDShopConfTable::Find(building))
        return {shop->workerCountUpId, shop->workerPackUpId, {}, shop->workerType};
    const TDBoatConf* const quay = TDBoatConfTable::Find(building); // its loader has a building of its own
    return {.pack = quay ? quay->packUpId : UpgradeId{}};
}
} // namespace game
