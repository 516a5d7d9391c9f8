#include "game/goals/ProductionStats.h"

#include "framework/Engine.h"
#include "framework/data/LanguageTable.h"
#include "game/records/LongToShortHelper.h"
#include "game/tables/Crew.h"
#include "game/tables/ItemTables.h"
#include "game/upgrades/MapEconomy.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
static std::string CountText(UpgradeId upgrade)
{
    const auto workers = GetUpgradeItem(upgrade);
    return workers ? Format("{0}/{1}", int(workers->GetCurrentValue()), int(workers->GetLastValue())) : "";
}

static ProductionStats productionStats(BuildingId building, UpgradeId countUpgrade)
{
    const MapEconomy& economy = MapEconomy::S();
    const std::string minute = LongToShortHelper::Long2ShortStr(economy.CoinsAMinuteOf(building));
    return {.workers = CountText(countUpgrade),
            .income = TDLanguageTable::GetFormat("Stats_rate", minute),
            .price = "(coin) " + LongToShortHelper::Long2ShortStr(economy.PriceOfGoods(building))};
}

std::optional<ProductionStats> productionStatsOf(BuildingId building)
{
    return TDManagerConfTable::Find(building) ? std::optional(productionStats(building, CrewOf(building).count))
                                              : std::nullopt;
}
} // namespace game
