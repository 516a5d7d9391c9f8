#pragma once
#include <cstdint>

#include "game/records/GuideMissionData.h"

// How far the player is with a goal of the table of guide missions.
namespace game {
struct TDGuideMission;

const TDGuideMission& ConfOf(const GuideMissionRecord& mission);

int CountOf(const GuideMissionRecord& mission);
bool isComplete(const GuideMissionRecord& mission); // by what its record says

// What the player finds on the sign over a works, where helpers and speed are sold in turn: the goal itself, or the one that
// comes before it. The screen asks for that.
const GuideMissionRecord& NextStepTo(const GuideMissionRecord& mission);

// How near the player is: coins against the price, upgrades against the number that opens the building, or times.
struct MissionProgress {
    std::int64_t have = 0, goal = 0;
};
MissionProgress ProgressOf(const GuideMissionRecord& mission);
} // namespace game
