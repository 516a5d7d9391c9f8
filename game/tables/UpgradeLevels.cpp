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
        UpgradeKind kind;
        std::vector<UpgradeLevel> (*read)(UpgradeId upgradeId, int mapIndex);
    } TABLES[] = {
        {UpgradeKind::WorkerCountUpHandler, &Read<TDWorkerCountConf, &TDWorkerCountConf::count>},
        {UpgradeKind::BackpackUpHandler, &Read<TDBackpackConf, &TDBackpackConf::capacity>},
        {UpgradeKind::WarehouseUpHandler, &Read<TDWarehouseConf, &TDWarehouseConf::capacity>},
        {UpgradeKind::WorkerToolUpHandler, &Read<TDWorkerToolConf, &TDWorkerToolConf::damage>},
        {UpgradeKind::MoveSpdUpHandler, &Read<TDMoveSpdConf, &TDMoveSpdConf::speed>},
        {UpgradeKind::CoinIncomeUpHandler, &Read<TDProdIncomeConf, &TDProdIncomeConf::income>},
        {UpgradeKind::GemIncomeUpHandler, &Read<TDTruckIncomeConf, &TDTruckIncomeConf::income>},
        {UpgradeKind::ProdSpdUpHandler, &Read<TDProdSpdConf, &TDProdSpdConf::efficiency>},
        {UpgradeKind::ItemPriceHandler, &Read<TDItemPriceConf, nullptr>},
    };
    for (const auto& table : TABLES)
        if (table.kind == upgrade.handler)
            return table.read(upgrade.id, mapIndex);
    return {};
}
} // namespace game
