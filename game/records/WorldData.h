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
// The whole game runs faster, and the player rides.
struct BoostData {
    static constexpr int MOST = 600;

    int boostLeftTime = 0; // real seconds, at most MOST
    RECORD(BoostData, boostLeftTime)

    int AddBoostTime(int seconds); // returns what is left now
    void TickTime() { AddBoostTime(-1); }
};

// Boats pay double.
struct BoostAddData {
    int boostLeftTime = 0; // seconds of the game's clock
    RECORD(BoostAddData, boostLeftTime)

    bool IsBoostOn() const { return boostLeftTime > 0; }
    void AddBoostTime(); // begins anew, however much was left
    void TickTime();
};

struct MapData {
    int mapIndex = 0;
    bool isCheaper = false; // upgrades, for who came here with an older version
    RECORD(MapData, mapIndex, isCheaper)

    bool NextLevel(); // false on the last map
    std::int64_t PriceHere(std::int64_t listed) const { return isCheaper ? listed * 3 / 5 : listed; }
};

struct UnlockProcessData {
    int upCount = 0; // upgrades bought
    RECORD(UnlockProcessData, upCount)
};

// The current map. What a change of the map keeps stands in CleanCurrentWorldData.
class WorldData : public IDataClass {
public:
    static constexpr int VERSION = 10000; // older documents begin anew

    engine::DateTime strFirstStartTime; // midnight of the first day
    int passDay = -1;                   // days since the first start at the last daily reset
    std::string playerPos = "0,0,0";    // the map's entrance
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
    int newVersion = 0; // VERSION in a new document, so a file without it counts as old
    int steps = 0; // how many of WorldSteps.cpp it has gone. Older versions drop the number: then it goes them again
    bool hasFineBoots = false; // the first step's name in saves that know no number; one version looks for it
    RECORD(WorldData, strFirstStartTime, passDay, playerPos, packData, buildingData, factoryData, upgradeData,
           warehouseData, employeeData, vehicleHouseData, boostData, taskData, mapData, unlockProcessData, boostAddData,
           guideMissionData, buildingMoneyData, newVersion, steps, hasFineBoots)

    void InitWithEmptyData() override;
    void GoSteps(); // from the version that has written it to this one
    void CleanCurrentWorldData();
};
} // namespace game
