#include "game/aims/WorksFacts.h"

#include "framework/Engine.h"
#include "framework/data/LanguageTable.h"
#include "game/records/LongToShortHelper.h"
#include "game/tables/BuildingTables.h"
#include "game/upgrades/MapEconomy.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
static std::string CountText(UpgradeId upgrade)
{
    const auto workers = GetUpgradeItem(upgrade);
    return workers ? Format("{0}/{1}", int(workers->GetCurrentValue()), int(workers->GetLastValue())) : "";
}

static WorksFacts Facts(UpgradeId countUpgrade, float coinsASecond)
{
    const std::string minute = LongToShortHelper::Long2ShortStr(engine::ToLong(coinsASecond * 60));
    return {CountText(countUpgrade), TDLanguageTable::GetFormat("Stats_rate", minute)};
}

std::optional<WorksFacts> FactsOf(BuildingId building)
{
    if (const TDStoreConf* const store = TDStoreConfTable::Find(building))
        return Facts(store->workerCountUpId, MapEconomy::S().GetActiveWarehouseIncomeRatio(*store));
    if (const TDFactoryConf* const factory = TDFactoryConfTable::Find(building))
        return Facts(factory->workerCountUpId, MapEconomy::S().GetActiveFactoryIncomeRatio(*factory));
    return std::nullopt;
}
} // namespace game
