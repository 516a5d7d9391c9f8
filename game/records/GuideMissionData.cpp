#include "game/records/GuideMissionData.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "game/tables/TownTables.h"

namespace game {
const TDGuideMission& ConfOf(const GuideMissionRecord& mission)
{
    return *TDGuideMissionTable::Find(mission.missionId); // Init drops records without a row
}

bool isComplete(const GuideMissionRecord& mission) { return mission.curNum >= ConfOf(mission).target; }

// How often something was done on earlier maps, at least.
static int CountOnEarlierMaps(EventID event, int map)
{
    int count = 0;
    for (const TDGuideMission* const row : TDGuideMissionTable::dataList())
        if (row->kind == GoalKind::Event && row->eventId == event && row->map() < map)
            count = std::max(count, row->target);
    return count;
}

// A goal that an update has added continues where the others for the same event are.
static int CountOfOtherGoals(const std::vector<GuideMissionRecord>& goals, EventID event)
{
    int count = 0;
    for (const GuideMissionRecord& goal : goals)
        if (ConfOf(goal).kind == GoalKind::Event && ConfOf(goal).eventId == event)
            count = std::max(count, goal.curNum);
    return count;
}

void GuideMissionData::Init(int map, const CountOf& countOf)
{
    std::erase_if(lstRecords, [](const GuideMissionRecord& record) {
        const TDGuideMission* const row = TDGuideMissionTable::Find(record.missionId);
        return !row || row->kind == GoalKind::None;
    });
    for (const TDGuideMission* const row : TDGuideMissionTable::dataList()) {
        if (row->kind == GoalKind::None || GetMissionById(row->id))
            continue;
        const bool isEvent = row->kind == GoalKind::Event;
        const int before = isEvent ? CountOnEarlierMaps(row->eventId, map) : 0;
        const int others = isEvent ? CountOfOtherGoals(lstRecords, row->eventId) : 0;
        GuideMissionRecord& record = lstRecords.emplace_back();
        record.missionId = row->id;
        record.curNum =
            row->map() < map ? row->target : std::min(std::max(before + countOf(*row), others), row->target);
        record.isFinish = isComplete(record);
    }
    const auto comesBefore = [](const GuideMissionRecord& one, const GuideMissionRecord& other) {
        return ConfOf(one).orderId < ConfOf(other).orderId;
    };
    if (!std::is_sorted(lstRecords.begin(), lstRecords.end(), comesBefore))
        std::ranges::stable_sort(lstRecords, comesBefore);
    finishMissionNum = int(std::ranges::count_if(lstRecords, &GuideMissionRecord::isFinish));
    GetCurMission();
}

std::vector<int> GuideMissionData::Update(std::optional<EventID> happened, const CountOf& countOf)
{
    std::vector<int> changed;
    for (GuideMissionRecord& record : lstRecords) {
        const TDGuideMission& row = ConfOf(record);
        if (isComplete(record))
            continue;
        const int done = row.kind == GoalKind::Event ? record.curNum + (row.eventId == happened) : countOf(row);
        const int count = std::min(done, row.target);
        if (std::exchange(record.curNum, count) != count)
            changed.push_back(record.missionId);
    }
    return changed;
}

void GuideMissionData::GetCurMission(const GuideMissionRecord* finished)
{
    const auto isDone = [this](int id) {
        const GuideMissionRecord* const before = GetMissionById(id);
        return !before || isComplete(*before);
    };
    if (finished)
        std::erase(CurMissionRecord, finished->missionId);
    for (const GuideMissionRecord& record : lstRecords) {
        if (CurMissionRecord.size() >= MAXIMUM)
            return;
        if (isComplete(record) || std::ranges::count(CurMissionRecord, record.missionId) > 0 ||
            !std::ranges::all_of(ConfOf(record).PreLstIds, isDone))
            continue;
        CurMissionRecord.push_back(record.missionId);
        CurMaxOrderId = std::max(CurMaxOrderId, ConfOf(record).orderId);
    }
    CurMaxOrderId = std::numeric_limits<int>::max(); // no more goals: the reached ones have nothing to wait for
}

GuideMissionRecord* GuideMissionData::FindUnpaid()
{
    const auto isDue = [this](const GuideMissionRecord& record) {
        return isComplete(record) && !record.isFinish && ConfOf(record).orderId <= CurMaxOrderId;
    };
    const auto found = std::ranges::find_if(lstRecords, isDue);
    return found == lstRecords.end() ? nullptr : &*found;
}
} // namespace game
