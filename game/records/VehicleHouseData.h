#pragma once
#include "engine/base/Fields.h"
#include "game/records/FindRecord.h"

namespace game {
class VehicleHouseInfoRecorder : public engine::Object {
public:
    int buildId = 0;
    double timeLeft = 0;
    std::vector<int> storeItemCounts;
    RECORD(VehicleHouseInfoRecorder, buildId, timeLeft, storeItemCounts)
};

struct VehicleHouseData {
    std::vector<VehicleHouseInfoRecorder> lstData;
    RECORD(VehicleHouseData, lstData)

    VehicleHouseInfoRecorder* GetData(int buildId)
    {
        return FindRecord(lstData, &VehicleHouseInfoRecorder::buildId, buildId);
    }
    void AddData(int buildId)
    {
        if (!GetData(buildId))
            lstData.emplace_back().buildId = buildId;
    }
    void CleanData() { lstData.clear(); }
};
} // namespace game
