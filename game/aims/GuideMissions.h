#pragma once
#include <cstdint>
#include <vector>

#include "game/ids/Ids.h"
#include "game/records/GuideMissionData.h"

// What a row of the table of guide missions asks for. It is built, upgraded, won in a duel, or just done.
namespace game {
struct TDGuideMission;

const TDGuideMission& ConfOf(const GuideMissionRecord& mission);
std::vector<int> ParaOf(const GuideMissionRecord& mission); // the last one is its building
BuildingId BuildingOf(const GuideMissionRecord& mission);

bool isUsable(const TDGuideMission* row); // else it is left out
bool isBuilding(const GuideMissionRecord& mission);
bool isDuel(const GuideMissionRecord& mission);
bool isDeed(const GuideMissionRecord& mission);
inline bool isBought(const GuideMissionRecord& mission) { return !isDuel(mission) && !isDeed(mission); }

int CountOf(const GuideMissionRecord& mission);
bool isComplete(const GuideMissionRecord& mission); // by what its record says

// How near the player is: coins against the price, upgrades against the number that opens the building, or times.
struct MissionProgress {
    std::int64_t have = 0, goal = 0;
};
MissionProgress ProgressOf(const GuideMissionRecord& mission);
} // namespace game
