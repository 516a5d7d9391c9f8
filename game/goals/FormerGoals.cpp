#include "game/goals/FormerGoals.h"

#include <algorithm>
#include <array>

#include "game/records/GuideMissionData.h"

namespace game {
int FormerGoals::CountUnpaid(const GuideMissionData& records, int reached)
{
    constexpr std::size_t ALL = 289;
    constexpr int FIRST = 1, FIRST_ACTION = 300;                      // ids; those of today's goals are higher
    constexpr std::array TARGETS{3, 4, 5, 6, 6, 8, 8, 8, 2, 3, 4, 5}; // of the first actions; 1 for the others
    if (records.lstRecords.size() != ALL ||
        std::ranges::count(records.lstRecords, FIRST, &GuideMissionRecord::missionId) == 0)
        return 0;
    int unpaid = reached;
    for (const GuideMissionRecord& record : records.lstRecords) {
        const int action = record.missionId - FIRST_ACTION;
        if (action >= 0)
            unpaid +=
                !record.isFinish && record.curNum >= (action < int(TARGETS.size()) ? TARGETS[std::size_t(action)] : 1);
        else
            unpaid -= record.isFinish;
    }
    return std::max(unpaid, 0);
}
} // namespace game
