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
    std::vector<int> next;   // what the player is asked for, the first one on the screen …
    int reachedBefore = 0;   // … and how many were complete when it came there
    std::vector<int> before; // those that were there before it, the latest first
    RECORD(GuideMissionData, finishMissionNum, lstRecords, next, reachedBefore, before)

    GuideMissionRecord* GetMissionById(int id) { return FindRecord(lstRecords, &GuideMissionRecord::missionId, id); }
};
} // namespace game
