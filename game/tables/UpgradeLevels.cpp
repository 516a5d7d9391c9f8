#include "game/tables/UpgradeLevels.h"

#include <algorithm>

#include "game/tables/LevelTables.h"
#include "game/tables/UpgradeTables.h"

namespace game {
template <class Row, auto VALUE> static std::vector<UpgradeLevel> Read(UpgradeId upgradeId, int mapIndex)
{
    std::vector<UpgradeLevel> levels;
    for (const Row* const row : LevelTable<Row>::GetConfsByUpgradeId(upgradeId)) {
        UpgradeLevel& level = levels.emplace_back(UpgradeLevel{row->costId, row->CostOn(mapIndex)});
        if constexpr (!std::is_null_pointer_v<decltype(VALUE)>)
            level.value = float(row->*VALUE);
    }
    return levels;
}

std::vector<UpgradeLevel> LevelsOf(const TDUpgradeConf& upgrade, int mapIndex)
{
    static constexpr struct {
        std::string_view handler;
        std::vector<UpgradeLevel> (*read)(UpgradeId upgradeId, int mapIndex);
    } TABLES[] = {
        {"WorkerCountUpHandler", &Read<TDWorkerCountConf, &TDWorkerCountConf::count>},
        {"BackpackUpHandler", &Read<TDBackpackConf, &TDBackpackConf::capacity>},
        {"WarehouseUpHandler", &Read<TDWarehouseConf, &TDWarehouseConf::capacity>},
        {"WorkerToolUpHandler", &Read<TDWorkerToolConf, &TDWorkerToolConf::damage>},
        {"MoveSpdUpHandler", &Read<TDMoveSpdConf, &TDMoveSpdConf::speed>},
        {"CoinIncomeUpHandler", &Read<TDProdIncomeConf, &TDProdIncomeConf::income>},
        {"GemIncomeUpHandler", &Read<TDTruckIncomeConf, &TDTruckIncomeConf::income>},
        {"ProdSpdUpHandler", &Read<TDProdSpdConf, &TDProdSpdConf::efficiency>},
        {"ItemPriceHandler", &Read<TDItemPriceConf, nullptr>},
    };
    for (const auto& table : TABLES)
        if (table.handler == upgrade.handler)
            return table.read(upgrade.id, mapIndex);
    return {};
}
} // namespace game
