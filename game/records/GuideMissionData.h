#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Fields.h"
#include "game/ids/EventID.h"
#include "game/records/FindRecord.h"

namespace game {
struct TDGuideMission;

class GuideMissionRecord : public engine::Object {
public:
    int missionId = 0;
    int curNum = 0;
    bool isFinish = false; // the reward has been paid
    RECORD(GuideMissionRecord, missionId, curNum, isFinish)
};
const TDGuideMission& ConfOf(const GuideMissionRecord& mission);
bool isComplete(const GuideMissionRecord& mission);

// The player's goals, one for each row of the table. They survive a change of map.
struct GuideMissionData {
    static constexpr std::size_t MAXIMUM = 3; // current goals

    int finishMissionNum = 0;                   // paid
    std::vector<GuideMissionRecord> lstRecords; // in the order of the table
    RECORD(GuideMissionData, finishMissionNum, lstRecords)

    // Not saved: the current goals, the oldest one first, and the highest OrderId among those so far. A goal that is
    // reached before its turn is paid when its turn comes.
    std::vector<int> CurMissionRecord;
    int CurMaxOrderId = 0;

    // Adds goals for new rows. What the player has done before isn't paid; countOf returns how much of a goal that is.
    // Goals of earlier maps count as reached.
    using CountOf = std::function<int(const TDGuideMission&)>;
    void Init(int map, const CountOf& countOf);
    // Returns the ids of the goals that have changed. A reached goal stays reached: the next map starts without its
    // buildings and upgrades.
    std::vector<int> Update(std::optional<EventID> happened, const CountOf& countOf);
    void GetCurMission(const GuideMissionRecord* finished = nullptr); // replaces the finished one, and fills gaps
    GuideMissionRecord* FindUnpaid();                                 // reached, and its turn has come
    GuideMissionRecord* GetMissionById(int id) { return FindRecord(lstRecords, &GuideMissionRecord::missionId, id); }
};
} // namespace game
