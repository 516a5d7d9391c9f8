#pragma once
#include "engine/base/Math.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/tables/RowGroups.h"

// The value and the price of each level of an upgrade. The rows of an upgrade, in file order, are its levels from 1. A
// level costs the price of its own row, in the currency of the row before it.
namespace game {
struct LevelRow {
    int id = 0;
    UpgradeId upgradeId{};
    ItemTypeEnum costId{};
    float costVal = 0;
    ROW(LevelRow, id, upgradeId, costId, costVal)

    std::int64_t costLongVal() const { return engine::ToLong(costVal); }
    std::int64_t CostOn(int /*mapIndex*/) const { return costLongVal(); }
};

// Has separate prices for the second and the third map.
struct MapLevelRow : LevelRow {
    using Inherits = LevelRow;
    float costVal2 = 0, costVal3 = 0;
    ROW(MapLevelRow, costVal2, costVal3)

    std::int64_t CostOn(int mapIndex) const
    {
        return engine::ToLong(mapIndex == 2 ? costVal3 : mapIndex == 1 ? costVal2 : costVal);
    }
};

struct TDBackpackConf : LevelRow {
    using Inherits = LevelRow;
    int capacity = 0; // items
    int descType = 0;
    ROW(TDBackpackConf, capacity, descType)
};

struct TDMoveSpdConf : LevelRow {
    using Inherits = LevelRow;
    float speed = 0; // metres per second
    ROW(TDMoveSpdConf, speed)
};

struct TDProdIncomeConf : LevelRow {
    using Inherits = LevelRow;
    float income = 0; // coins
    ROW(TDProdIncomeConf, income)
};

struct TDProdSpdConf : MapLevelRow {
    using Inherits = MapLevelRow;
    float efficiency = 0; // seconds per product
    ROW(TDProdSpdConf, efficiency)
};

struct TDTruckIncomeConf : LevelRow {
    using Inherits = LevelRow;
    float income = 0; // gems
    ROW(TDTruckIncomeConf, income)
};

struct TDWarehouseConf : LevelRow {
    using Inherits = LevelRow;
    int capacity = 0;
    ROW(TDWarehouseConf, capacity)
};

struct TDWorkerCountConf : MapLevelRow {
    using Inherits = MapLevelRow;
    int count = 0;
    int descType = 0; // 0: workers, otherwise vehicles
    ROW(TDWorkerCountConf, count, descType)
};

struct TDWorkerToolConf : LevelRow {
    using Inherits = LevelRow;
    float damage = 0; // per hit; a tree or a rock has 100 hit points
    ROW(TDWorkerToolConf, damage)
};

// Contains only prices of upgrades: what an item then sells for is in TDItemPriceUpgradeConf.
struct TDItemPriceConf : MapLevelRow {
    using Inherits = MapLevelRow;
    ROW(TDItemPriceConf)
};

template <class Row> struct LevelTable : Table<Row> {
    static std::span<const Row* const> GetConfsByUpgradeId(UpgradeId upgradeId)
    {
        return RowsWith<&LevelRow::upgradeId, Row>(upgradeId);
    }
};

using TDBackpackConfTable = LevelTable<TDBackpackConf>;
using TDMoveSpdConfTable = LevelTable<TDMoveSpdConf>;
using TDProdIncomeConfTable = LevelTable<TDProdIncomeConf>;
using TDProdSpdConfTable = LevelTable<TDProdSpdConf>;
using TDTruckIncomeConfTable = LevelTable<TDTruckIncomeConf>;
using TDWarehouseConfTable = LevelTable<TDWarehouseConf>;
using TDWorkerCountConfTable = LevelTable<TDWorkerCountConf>;
using TDWorkerToolConfTable = LevelTable<TDWorkerToolConf>;
using TDItemPriceConfTable = LevelTable<TDItemPriceConf>;
} // namespace game
