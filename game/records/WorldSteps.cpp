// What updates have changed for whoever is in the middle of an island: a step from each version's saves to the next one's.
// A new one comes last, and may meet a save that has gone it before.
#include <algorithm>
#include <array>

#include "game/records/WorldData.h"

namespace game {
namespace {
// Boots got more levels, in smaller steps: he walks no slower than before. And prices count on more managers than he has, so
// upgrades cost less until he sails.
void KeepPace(WorldData& world)
{
    constexpr UpgradeId BOOTS{2};
    constexpr std::array AS_QUICK{0, 1, 3, 4, 7}; // by their old level
    world.mapData.isCheaper = true;
    UpgradeItemData* const boots = world.upgradeData.Find(BOOTS);
    if (boots && boots->level > 0 && boots->level < int(AS_QUICK.size()))
        boots->level = AS_QUICK[std::size_t(boots->level)];
}

// Crop fields are for sale. Whoever has one keeps it.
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
