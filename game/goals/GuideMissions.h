#pragma once
#include <cstdint>

#include "game/records/GuideMissionData.h"

// The player's progress towards goals. Tables and saves call a goal a guide mission.
namespace game {
struct TDGuideMission;

const TDGuideMission& ConfOf(const GuideMissionRecord& mission);

int CountOf(const GuideMissionRecord& mission);
bool isComplete(const GuideMissionRecord& mission); // according to its record

// Workshops sell helpers and speed in turn, so the other one may have to be bought first. Returns the goal for that, or
// the given one; this is what the screen shows.
const GuideMissionRecord& NextStepTo(const GuideMissionRecord& mission);

// Coins against the price, upgrades against the number that opens the building, or how often an action was done.
struct GoalProgress {
    std::int64_t have = 0, goal = 0;
};
GoalProgress ProgressOf(const GuideMissionRecord& mission);
} // namespace game
