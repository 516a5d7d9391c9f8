#pragma once
#include "engine/base/Math.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/tables/RowGroups.h"

// What an upgrade gives at each of its levels, and what the level costs. The rows of an upgrade, in the order of the
// file, are its levels from 1; a level is paid with the price of its own row, in the currency of the row before it.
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

// Has a price of its own on the second and the third map.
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
    float speed = 0; // metres a second
    ROW(TDMoveSpdConf, speed)
};

struct TDProdIncomeConf : LevelRow {
    using Inherits = LevelRow;
    float income = 0; // coins
    ROW(TDProdIncomeConf, income)
};

struct TDProdSpdConf : MapLevelRow {
    using Inherits = MapLevelRow;
    float efficiency = 0; // seconds a product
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
    int descType = 0; // 0: they are workers, else vehicles
    ROW(TDWorkerCountConf, count, descType)
};

struct TDWorkerToolConf : LevelRow {
    using Inherits = LevelRow;
    float damage = 0; // of one hit; a source has 100
    ROW(TDWorkerToolConf, damage)
};

// Only prices: what an item then sells for stands in TDItemPriceUpgradeConf.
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
