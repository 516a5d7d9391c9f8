#pragma once
#include <cstdint>

#include "game/records/GuideMissionData.h"

// How far the player is with a goal of the table of guide missions.
namespace game {
struct TDGuideMission;

const TDGuideMission& ConfOf(const GuideMissionRecord& mission);

int CountOf(const GuideMissionRecord& mission);
bool isComplete(const GuideMissionRecord& mission); // by what its record says

// How near the player is: coins against the price, upgrades against the number that opens the building, or times.
struct MissionProgress {
    std::int64_t have = 0, goal = 0;
};
MissionProgress ProgressOf(const GuideMissionRecord& mission);
} // namespace game
