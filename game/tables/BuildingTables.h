#pragma once
#include <string>
#include <vector>

#include "framework/data/Table.h"

// Which upgrades belong to whom: columns that end in UpId name rows of TDUpgradeConf.
namespace game {
// The player.
struct TDRoleConf {
    int id = 0, packUpId = 0, spdUpId = 0, toolUpId = 0, incomeUpId = 0;
    std::string enterIcon; // of the bubble at the house
    ROW(TDRoleConf, id, packUpId, spdUpId, toolUpId, incomeUpId, enterIcon)
};
using TDRoleConfTable = Table<TDRoleConf>;

// What the workers of a type look like.
struct TDRoleWorkerConf {
    int id = 0;
    std::string models; // "Pre_A|Pre_B"
    ROW(TDRoleWorkerConf, id, models)

    std::string GetRandomModel() const; // "" when there is none
};
using TDRoleWorkerConfTable = Table<TDRoleWorkerConf>;

// A store of raw material; ids end at 999.
struct TDSoilConf {
    int id = 0, workerCountUpId = 0, workerPackUpId = 0, toolUpId = 0, incomeUpId = 0, workerType = 0;
    std::string enterIcon;
    ROW(TDSoilConf, id, workerCountUpId, workerPackUpId, toolUpId, incomeUpId, workerType, enterIcon)
};
using TDSoilConfTable = Table<TDSoilConf>;

// Ids begin at 1000.
struct TDFactoryConf {
    int id = 0, workerPackUpId = 0, workerCountUpId = 0, efficiencyUpId = 0, incomeUpId = 0, workerType = 0;
    int prodRawType = 0, prodItemType = 0; // ItemTypeEnum
    int prodItemNum = 0;                   // products a cycle
    std::string enterIcon;
    ROW(TDFactoryConf, id, workerPackUpId, workerCountUpId, efficiencyUpId, incomeUpId, workerType, prodRawType,
        prodItemType, prodItemNum, enterIcon)
};
using TDFactoryConfTable = Table<TDFactoryConf>;

// A truck bay.
struct TDVehicleConf {
    int id = 0, packUpId = 0, countUpId = 0, incomeUpId = 0;
    std::string enterIcon; // of the bubble at the bay
    ROW(TDVehicleConf, id, packUpId, countUpId, incomeUpId, enterIcon)
};
using TDVehicleConfTable = Table<TDVehicleConf>;

struct TDBoatConf {
    int id = 0, priceUpId = 0;
    int packUpId = 0; // of its loader
    ROW(TDBoatConf, id, priceUpId, packUpId)
};
using TDBoatConfTable = Table<TDBoatConf>;
} // namespace game
