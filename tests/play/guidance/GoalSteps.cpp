#include "tests/play/guidance/GoalSteps.h"

#include <algorithm>

#include "framework/core/EventSystem.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/PlayerAttention.h"
#include "game/goals/GuideMissionMgr.h"
#include "game/goals/NextPurchase.h"
#include "game/guests/Interactions.h"
#include "game/ids/Ids.h"
#include "game/ids/events/Duel.h"
#include "game/ids/panels/Goals.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/TownTables.h"
#include "game/upgrades/UpgradeHandler.h"
#include "tests/play/Island.h"

namespace game {
GuideMissionRecord& GoalById(int id) { return *WorldInfoMgr::data().guideMissionData->GetMissionById(id); }
Ref<GuideMissionRecord> NextGoal()
{
    const auto current = GuideMissionMgr::S().CurMissionRecord();
    return current.empty() ? nullptr : current.front();
}
bool Buy(UpgradeId id)
{
    const auto upgrade = GetUpgradeItem(id);
    if (!upgrade || upgrade->IsLevelMax())
        return false;
    Give(upgrade->GetUpgradeCostVal(), ItemTypeEnum::Coin);
    upgrade->Buy(PaidBy::Coins);
    return true;
}

// Buildings that upgrades have opened are shown one after the other, each with a card.
static void CloseBuildingCards()
{
    while (
        TestWorld::RunUntil([] { return isOpen(Panels::UnLockProcessPanel); }, PlayerAttention::isTaken() ? 2 : 0.1)) {
        TestWorld::Run(0.5);
        TestWorld::Click("UnLockProcessPanel/m_Bg/m_BtnConfirm");
        TestWorld::Run(0.5);
    }
}

static bool Buy(const NextPurchase& next)
{
    if (next.upgrade != UpgradeId())
        return Buy(next.upgrade);
    const Ref<BuildingCtrller> site = FarmMgr::S().GetBuildingById(next.building);
    const auto hasPad = [&site] { return site->curState() == BuildingStateEnum::Locked; };
    return TestWorld::RunUntil(hasPad, 2) && Unlock(next.building); // it appears after the previous building
}

bool Reach(const GuideMissionRecord& mission)
{
    constexpr int MOST = 60; // purchases
    const int id = mission.missionId;
    const TDGuideMission& goal = ConfOf(mission);
    if (goal.kind == GoalKind::Duel) // DuelTest covers real duels
        while (BattleInfoMgr::data().battleLvl <= goal.target)
            BattleInfoMgr::data().GoNextLevel();
    for (int count = 0; count < MOST && !isComplete(GoalById(id)); ++count) {
        CloseBuildingCards();
        const std::optional<NextPurchase> next = NextPurchaseFor(goal);
        const bool isAllBuilt = goal.missionDes == "Mission_buildings" && next && next->upgrade != UpgradeId();
        if (next ? isAllBuilt || !Buy(*next) : goal.kind == GoalKind::Building)
            return false;
        if (!next) { // GoalCardTest covers real actions
            GoalById(id).curNum = goal.target;
            Send(Events::OnBattleChestCountUpdate, 0);
        }
    }
    return isComplete(GoalById(id));
}

void JumpOverFence(Vec3 position)
{
    const auto fences = FarmMgr::S().TrsWolrd()->FindAllBelow<WallInteractionCtrller>();
    const auto distance = [position](const Ref<WallInteractionCtrller>& fence) {
        return glm::distance(fence->position(), position);
    };
    const SceneObject& fence = (*std::ranges::min_element(fences, {}, distance))->object();
    TestWorld::WalkTo(fence.ToWorld({0, 0, 1.6f}), 20);
    Push(-fence.forward(), 1);
}
} // namespace game
