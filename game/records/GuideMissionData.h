#pragma once
#include "engine/base/Fields.h"
#include "game/records/FindRecord.h"

namespace game {
class GuideMissionRecord : public engine::Object {
public:
    int missionId = 0;
    int curNum = 0;
    bool isFinish = false; // paid out
    RECORD(GuideMissionRecord, missionId, curNum, isFinish)
};

struct GuideMissionData {
    int finishMissionNum = 0;
    std::vector<GuideMissionRecord> lstRecords;
    RECORD(GuideMissionData, finishMissionNum, lstRecords)

    GuideMissionRecord* GetMissionById(int id) { return FindRecord(lstRecords, &GuideMissionRecord::missionId, id); }
};
} // namespace game
