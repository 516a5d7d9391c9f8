#pragma once
#include <string>
#include <vector>

#include "framework/data/Table.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"

// Which upgrades belong to the player and to each building. Columns ending in UpId refer to rows of TDUpgradeConf.
namespace game {
// The player.
struct TDRoleConf {
    RoleId id{};
    UpgradeId packUpId{}, spdUpId{}, toolUpId{}, incomeUpId{};
    std::string enterIcon; // of the bubble at the house
    ROW(TDRoleConf, id, packUpId, spdUpId, toolUpId, incomeUpId, enterIcon)
};
using TDRoleConfTable = Table<TDRoleConf>;

// The models for a type of worker.
struct TDRoleWorkerConf {
    int id = 0;
    std::string models; // "Pre_A|Pre_B"
    ROW(TDRoleWorkerConf, id, models)

    std::string GetRandomModel() const; // "" when there is none
};
using TDRoleWorkerConfTable = Table<TDRoleWorkerConf>;

// A store of raw material; ids end at 999.
struct TDStoreConf {
    static constexpr std::string_view FILE = "SoilConf";
    BuildingId id{};
    UpgradeId workerCountUpId{}, workerPackUpId{}, toolUpId{}, incomeUpId{};
    int workerType = 0;
    std::string enterIcon;
    ROW(TDStoreConf, id, workerCountUpId, workerPackUpId, toolUpId, incomeUpId, workerType, enterIcon)
};
using TDStoreConfTable = Table<TDStoreConf>;

// Ids begin at 1000.
struct TDFactoryConf {
    BuildingId id{};
    UpgradeId workerPackUpId{}, workerCountUpId{}, efficiencyUpId{}, incomeUpId{};
    int workerType = 0;
    ItemTypeEnum prodRawType{}, prodItemType{};
    int prodItemNum = 0; // products per cycle
    std::string enterIcon;
    ROW(TDFactoryConf, id, workerPackUpId, workerCountUpId, efficiencyUpId, incomeUpId, workerType, prodRawType,
        prodItemType, prodItemNum, enterIcon)
};
using TDFactoryConfTable = Table<TDFactoryConf>;

const TDFactoryConf* FindFactoryBySpeedUpgrade(UpgradeId upgrade); // null for all other upgrades

// A truck bay.
struct TDVehicleConf {
    BuildingId id{};
    UpgradeId packUpId{}, countUpId{}, incomeUpId{};
    std::string enterIcon; // of the bubble at the bay
    ROW(TDVehicleConf, id, packUpId, countUpId, incomeUpId, enterIcon)
};
using TDVehicleConfTable = Table<TDVehicleConf>;

struct TDBoatConf {
    BuildingId id{};
    UpgradeId priceUpId{};
    UpgradeId packUpId{}; // of its loader
    ROW(TDBoatConf, id, priceUpId, packUpId)
};
using TDBoatConfTable = Table<TDBoatConf>;
} // namespace game
