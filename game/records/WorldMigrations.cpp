// Migrations for players who are in the middle of an island when an update changes it: each step converts the saves of
// one version to the next. Append new steps at the end. A step may run twice on the same save.
#include <algorithm>
#include <array>

#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldData.h"

namespace game {
namespace {
// Boots got more levels with smaller steps, so the old level is converted to keep the player's speed. Prices now assume
// more managers than the player has, so upgrades are cheaper until the next island.
void ConvertBootsLevel(WorldData& world)
{
    constexpr UpgradeId BOOTS{2};
    constexpr std::array NEW_LEVELS{0, 1, 3, 4, 7}; // indexed by the old level
    world.mapData.isCheaper = true;
    UpgradeItemData* const boots = world.upgradeData.Find(BOOTS);
    if (boots && boots->level > 0 && boots->level < int(NEW_LEVELS.size()))
        boots->level = NEW_LEVELS[std::size_t(boots->level)];
}

// Crop fields now have to be bought. Existing ones stay unlocked.
void UnlockExistingFields(WorldData& world)
{
    for (const SoilData& field : world.buildingData.lstBuildingSoilData)
        if (!field.lstPieceData.empty())
            world.buildingData.AddBuildingLockData(field.index, {}).UpdateLockState(true);
}

// Rewards of finished tasks used to be paid on the next day, but now lapse at midnight. The old tasks stay until the next
// midnight, so that the player can still take them.
void KeepFinishedTasks(WorldData& world)
{
    if (std::ranges::any_of(world.taskData.lstDailyTasks, &TaskInfoRecorder::IsCompleteCanReward))
        BeginsNewDay(world.strFirstStartTime, world.passDay);
}

// For some time, the first island's Farm Stand cost over a million coins by mistake.
void CorrectFarmStandPrice(WorldData& world)
{
    constexpr std::int64_t PRICE = 300;
    BuildingLockInfoRecorder* const stand = world.buildingData.GetBuildingLockData(BuildingId::FARM_SHOP);
    if (world.mapData.mapIndex == 0 && stand && !stand->needLefts.empty() && stand->needLefts.front() > PRICE)
        stand->UpdateNeed(0, PRICE);
}

constexpr std::array MIGRATIONS{&ConvertBootsLevel, &UnlockExistingFields, &KeepFinishedTasks, &CorrectFarmStandPrice};
} // namespace

void WorldData::InitWithEmptyData()
{
    newVersion = VERSION;
    steps = int(MIGRATIONS.size());
    hasFineBoots = true;
}

void WorldData::Migrate()
{
    for (std::size_t step = std::size_t(std::max(steps, int(hasFineBoots))); step < MIGRATIONS.size(); ++step)
        MIGRATIONS[step](*this);
    steps = int(MIGRATIONS.size());
    hasFineBoots = true;
}
} // namespace game
