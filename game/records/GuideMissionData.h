#pragma once
#include "engine/base/Fields.h"
#include "game/records/FindRecord.h"

namespace game {
class GuideMissionRecord : public engine::Object {
public:
    int missionId = 0;
    int curNum = 0;
    bool isFinish = false; // the reward has been paid
    RECORD(GuideMissionRecord, missionId, curNum, isFinish)
};

struct GuideMissionData {
    int finishMissionNum = 0;
    std::vector<GuideMissionRecord> lstRecords;
    std::vector<int> next;   // current goals; the first one is shown on screen
    int reachedBefore = 0;   // number of completed goals when the first one of `next` was first shown
    std::vector<int> before; // previously shown goals, latest first
    RECORD(GuideMissionData, finishMissionNum, lstRecords, next, reachedBefore, before)

    GuideMissionRecord* GetMissionById(int id) { return FindRecord(lstRecords, &GuideMissionRecord::missionId, id); }
};
} // namespace game
