// Migrations for players who are in the middle of an island when an update changes it: each step converts the saves of
// one version to the next. Append new steps at the end. A step may run twice on the same save.
#include <algorithm>
#include <array>

#include "game/records/WorldData.h"

namespace game {
namespace {
// Boots got more levels with smaller steps, so the old level is converted to keep the player's speed. Prices now assume
// more managers than the player has, so upgrades are cheaper until the next island.
void KeepPace(WorldData& world)
{
    constexpr UpgradeId BOOTS{2};
    constexpr std::array AS_QUICK{0, 1, 3, 4, 7}; // new levels, indexed by the old one
    world.mapData.isCheaper = true;
    UpgradeItemData* const boots = world.upgradeData.Find(BOOTS);
    if (boots && boots->level > 0 && boots->level < int(AS_QUICK.size()))
        boots->level = AS_QUICK[std::size_t(boots->level)];
}

// Crop fields now have to be bought. Existing ones stay unlocked.
void KeepFields(WorldData& world)
{
    for (const SoilData& field : world.buildingData.lstBuildingSoilData)
        if (!field.lstPieceData.empty())
            world.buildingData.AddBuildingLockData(field.index, {}).UpdateLockState(true);
}

constexpr std::array STEPS{&KeepPace, &KeepFields};
} // namespace

void WorldData::InitWithEmptyData()
{
    newVersion = VERSION;
    steps = int(STEPS.size());
    hasFineBoots = true;
}

void WorldData::GoSteps()
{
    for (std::size_t step = std::size_t(std::max(steps, int(hasFineBoots))); step < STEPS.size(); ++step)
        STEPS[step](*this);
    steps = int(STEPS.size());
    hasFineBoots = true;
}
} // namespace game
