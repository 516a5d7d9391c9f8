#include "game/core/records/WorldData.h"

#include "game/core/Define.h"

namespace game {
bool MapData::NextLevel()
{
    if (mapIndex >= Define::MAP_LEVL_MAX)
        return false;
    ++mapIndex;
    return true;
}

void WorldData::CleanCurrentWorldData()
{
    buildingData.CleanData();
    employeeData.CleanData();
    packData.CleanData();
    upgradeData.CleanData();
    vehicleHouseData.CleanData();
    warehouseData.CleanData();
    buildingMoneyData.CleanData();
}
} // namespace game
