#pragma once
#include "engine/base/Fields.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
class VehicleHouseInfoRecorder : public engine::Object {
public:
    BuildingId buildId{};
    double timeLeft = 0;
    std::vector<int> storeItemCounts;
    int loaded = 0; // pieces on the parked truck
    RECORD(VehicleHouseInfoRecorder, buildId, timeLeft, storeItemCounts, loaded)
};

struct VehicleHouseData {
    std::vector<VehicleHouseInfoRecorder> lstData;
    RECORD(VehicleHouseData, lstData)

    VehicleHouseInfoRecorder* GetData(BuildingId buildId)
    {
        return FindRecord(lstData, &VehicleHouseInfoRecorder::buildId, buildId);
    }
    VehicleHouseInfoRecorder& AddData(BuildingId buildId)
    {
        return FindOrAddRecord(lstData, &VehicleHouseInfoRecorder::buildId, buildId);
    }
    void CleanData() { lstData.clear(); }
};
} // namespace game
