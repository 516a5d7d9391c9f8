#pragma once
#include <optional>

#include "framework/data/IDataClass.h"
#include "game/records/BuildingData.h"
#include "game/records/BuildingMoneyData.h"
#include "game/records/EmployeeData.h"
#include "game/records/FactoryData.h"
#include "game/records/GuideMissionData.h"
#include "game/records/PackData.h"
#include "game/records/TaskData.h"
#include "game/records/UpgradeData.h"
#include "game/records/VehicleHouseData.h"
#include "game/records/WarehouseData.h"

namespace game {
// Speeds up the whole game and puts the player on a vehicle.
struct BoostData {
    static constexpr int MAX_SECONDS = 600;

    int boostLeftTime = 0; // real seconds, at most MAX_SECONDS
    RECORD(BoostData, boostLeftTime)

    int AddBoostTime(int seconds); // returns the remaining time
    void TickTime() { AddBoostTime(-1); }
};

// Doubles the pay for boats.
struct BoostAddData {
    int boostLeftTime = 0; // in game time, not real time
    RECORD(BoostAddData, boostLeftTime)

    bool IsBoostOn() const { return boostLeftTime > 0; }
    void AddBoostTime(); // restarts at the full duration
    void TickTime();
};

struct MapData {
    int mapIndex = 0;
    bool isCheaper = false; // discounts upgrades for players who were on this map before an update raised the prices
    RECORD(MapData, mapIndex, isCheaper)

    bool NextLevel(); // false on the last map
    std::int64_t discountedPrice(std::int64_t listed) const { return isCheaper ? listed * 3 / 5 : listed; }
};

struct UnlockProcessData {
    int upCount = 0; // upgrades bought
    RECORD(UnlockProcessData, upCount)
};

// State of the current map. CleanCurrentWorldData defines what survives a change of map.
class WorldData : public IDataClass {
public:
    static constexpr int VERSION = 10000; // older saves are reset

    engine::DateTime strFirstStartTime; // midnight of the first day
    int passDay = -1;                   // days since the first start at the last daily reset
    std::string playerPos = "0,0,0";    // initially the map's entrance
    PackData packData;
    BuildingData buildingData;
    FactoryData factoryData;
    UpgradeData upgradeData;
    WarehouseData warehouseData;
    EmployeeData employeeData;
    VehicleHouseData vehicleHouseData;
    BoostData boostData;
    TaskData taskData;
    MapData mapData;
    UnlockProcessData unlockProcessData;
    BoostAddData boostAddData;
    std::optional<GuideMissionData> guideMissionData;
    BuildingMoneyData buildingMoneyData;
    int newVersion = 0;        // VERSION in new saves; a file without it counts as old
    int steps = 0;             // applied steps of WorldMigrations.cpp. Older versions drop it, so the steps run again
    bool hasFineBoots = false; // the first step was applied; one older version checks only this flag
    RECORD(WorldData, strFirstStartTime, passDay, playerPos, packData, buildingData, factoryData, upgradeData,
           warehouseData, employeeData, vehicleHouseData, boostData, taskData, mapData, unlockProcessData, boostAddData,
           guideMissionData, buildingMoneyData, newVersion, steps, hasFineBoots)

    void InitWithEmptyData() override;
    void Migrate(); // converts data written by an older version
    void CleanCurrentWorldData();
};
} // namespace game
