#include "game/aims/GuideMissions.h"

#include <algorithm>
#include <iterator>

#include "framework/core/Helper.h"
#include "game/aims/UnlockProcessMgr.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/PackMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/BuildingTables.h"
#include "game/tables/TownTables.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
using std::int64_t;

const TDGuideMission& ConfOf(const GuideMissionRecord& mission)
{
    return *TDGuideMissionTable::Find(mission.missionId); // those without a row are dropped
}

std::vector<int> ParaOf(const GuideMissionRecord& mission)
{
    return Helper::String2ListInt(ConfOf(mission).eventPara, ';');
}

BuildingId BuildingOf(const GuideMissionRecord& mission) { return BuildingId(ParaOf(mission).back()); }

namespace {
int64_t Purse() { return PackMgr::S().GetPlayerPackItemCurrent(ItemTypeEnum::Coin); }

// What the pad still asks for.
MissionProgress PriceOfBuilding(const GuideMissionRecord& mission)
{
    const BuildingId id = BuildingOf(mission);
    const BuildingLockInfoRecorder* const lock = WorldInfoMgr::data().buildingData.GetBuildingLockData(id);
    if (!lock)
        return {};
    if (UnlockProcessMgr::isWaiting(id))
        return {UnlockProcessMgr::S().CurrendUINum(), UnlockProcessMgr::S().CurrentTotalNum()};
    int64_t open = 0;
    for (const int64_t left : lock->needLefts)
        open += left;
    return {std::min(open, Purse()), open};
}

int LevelOf(UpgradeId upgrade)
{
    const UpgradeItemData* const record = WorldInfoMgr::data().upgradeData.Find(upgrade);
    return record ? record->level : 1;
}

UpgradeId UpgradeOf(const GuideMissionRecord& mission) { return UpgradeId(ParaOf(mission).front()); }

// A works sells a helper before its next speed.
UpgradeId SoldFirst(UpgradeId upgrade)
{
    const TDFactoryConf* const works = WorksOfSpeed(upgrade);
    if (!works || LevelOf(upgrade) < LevelOf(works->workerCountUpId))
        return upgrade;
    const auto crew = GetUpgradeItem(works->workerCountUpId);
    return crew && !crew->IsLevelMax() ? crew->upgradeId() : upgrade;
}

MissionProgress PriceOfLevel(const GuideMissionRecord& mission)
{
    const auto upgrade = GetUpgradeItem(SoldFirst(UpgradeOf(mission)));
    const int64_t price = upgrade ? std::max<int64_t>(upgrade->GetUpgradeCostVal(), 0) : 0;
    return {std::min(price, Purse()), price};
}

// What is built, bought or won tells by itself how far it is. A deed is counted.
struct GuideMissionHandler {
    std::string_view name; // in the rows
    int (*count)(const GuideMissionRecord& mission);
    MissionProgress (*progress)(const GuideMissionRecord& mission);
};
constexpr GuideMissionHandler HANDLERS[] = {
    {"GuideMissionUnlockHandler",
     [](const GuideMissionRecord& mission) {
         return int(WorldInfoMgr::data().buildingData.isOpen(BuildingOf(mission)));
     },
     &PriceOfBuilding},
    {"GuideMissionUpgradeHandler", [](const GuideMissionRecord& mission) { return LevelOf(UpgradeOf(mission)); },
     &PriceOfLevel},
    {"GuideMissionDuelHandler", [](const GuideMissionRecord&) { return BattleInfoMgr::data().battleLvl - 1; },
     [](const GuideMissionRecord&) {
         return MissionProgress{0, 1};
     }},
    {"GuideMissionHandler", [](const GuideMissionRecord& mission) { return mission.curNum; },
     [](const GuideMissionRecord& mission) {
         return MissionProgress{mission.curNum, ConfOf(mission).target};
     }},
};
constexpr const GuideMissionHandler &BUILD = HANDLERS[0], &DUEL = HANDLERS[2], &DEED = HANDLERS[3];

const GuideMissionHandler* HandlerOf(const TDGuideMission& row)
{
    const auto found = std::ranges::find(HANDLERS, row.handler, &GuideMissionHandler::name);
    return found == std::end(HANDLERS) ? nullptr : found;
}
} // namespace

bool isUsable(const TDGuideMission* row)
{
    return row && HandlerOf(*row) && !Helper::String2ListInt(row->eventPara, ';').empty();
}

bool isBuilding(const GuideMissionRecord& mission) { return HandlerOf(ConfOf(mission)) == &BUILD; }
bool isDuel(const GuideMissionRecord& mission) { return HandlerOf(ConfOf(mission)) == &DUEL; }
bool isDeed(const GuideMissionRecord& mission) { return HandlerOf(ConfOf(mission)) == &DEED; }

int CountOf(const GuideMissionRecord& mission)
{
    return std::min(HandlerOf(ConfOf(mission))->count(mission), ConfOf(mission).target);
}

bool isComplete(const GuideMissionRecord& mission) { return mission.curNum >= ConfOf(mission).target; }

MissionProgress ProgressOf(const GuideMissionRecord& mission) { return HandlerOf(ConfOf(mission))->progress(mission); }
} // namespace game
