#include <algorithm>
#include <set>
#include <string>

#include <gtest/gtest.h>

#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/goals/GuideMissionMgr.h"
#include "game/goals/NextPurchase.h"
#include "game/ids/Define.h"
#include "game/ids/Ids.h"
#include "game/ids/events/Trade.h"
#include "game/ids/events/Travel.h"
#include "game/ids/panels/Loading.h"
#include "game/records/GuideProgress.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/TownTables.h"
#include "game/upgrades/MapEconomy.h"
#include "tests/play/Island.h"
#include "tests/play/guidance/GoalSteps.h"

using namespace game;

namespace {
constexpr int LOG_STORE = 1010, GEMS = 5; // the first goal, and its reward

void Sail()
{
    const int map = WorldInfoMgr::data().mapData.mapIndex + 1;
    Send(Events::OnMapBtnClick);
    ASSERT_TRUE(TestWorld::RunUntil(
        [map] {
            return WorldInfoMgr::data().mapData.mapIndex == map && FarmMgr::S().IsWorldReady() &&
                   !UIMgr::S().FindPanel(Panels::CrossPanel);
        },
        10));
}

// Buys what the goals ask for until this fraction of the island is done. Returns where that got stuck, if it did.
std::string PlayIsland(float share)
{
    for (int count = 0; MapEconomy::S().GetCurMapProgress() < share; ++count) {
        const auto current = GuideMissionMgr::S().CurMissionRecord();
        std::set<std::string> kinds;
        for (const auto& mission : current)
            kinds.insert(ConfOf(*mission).missionDes);
        if (kinds.size() < GuideMissionData::MAXIMUM || count > 300)
            return Format("after {0} goals, at {1}%, only {2} and {3} are current", count,
                          int(100 * MapEconomy::S().GetCurMapProgress()), *kinds.begin(), *kinds.rbegin());
        const auto isPurchase = [](const auto& mission) {
            const std::optional<NextPurchase> next = NextPurchaseFor(ConfOf(*mission));
            const bool isForBuildings = ConfOf(*mission).eventId == EventID::OnBuildingUnlock;
            return next && (!isForBuildings || next->upgrade == UpgradeId());
        };
        const auto goal = std::ranges::find_if(current, isPurchase);
        if (goal == current.end())
            return Format("after {0} goals, there is nothing to buy for any", count);
        const int id = (*goal)->missionId;
        if (!Reach(**goal) && ConfOf(GoalById(id)).missionDes != "Mission_buildings") // the next island has more
            return Format("after {0} goals, {1} can't be reached", count, id);
        while (const Ref<GuideMissionRecord> reached = GuideMissionMgr::S().FindUnpaid())
            GuideMissionMgr::S().GetReward(*reached);
    }
    return "";
}
} // namespace

TEST(GoalsTest, ThreeVariedGoalsLeadToTheEndOfEveryIsland)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        for (int map = 0; map <= Define::MAP_LEVL_MAX; ++map) {
            const bool isLast = map == Define::MAP_LEVL_MAX; // without managers, its goals are over early
            EXPECT_EQ(PlayIsland(isLast ? 0.8f : 1), "") << "on map " << map;
            if (!isLast)
                Sail();
        }
    });
}

TEST(GoalsTest, PaidGoalsStayPaidOnTheNextIsland)
{
    const auto check = [] {
        EXPECT_TRUE(GoalById(LOG_STORE).isFinish);
        EXPECT_EQ(GoalById(LOG_STORE).curNum, 1);
        EXPECT_NE(NextGoal()->missionId, LOG_STORE);
        TestWorld::Run(5);
        EXPECT_EQ(Owned(ItemTypeEnum::Gem), GEMS);
    };
    TestWorld::Play([&] {
        ASSERT_TRUE(TestWorld::Enter());
        ASSERT_TRUE(Unlock(BuildingId::LOG_STORE));
        ASSERT_TRUE(TestWorld::RunUntil([] { return Owned(ItemTypeEnum::Gem) == GEMS; }, 10));
        Sail();
        check();
    });
    TestWorld::Play([&] {
        ASSERT_TRUE(TestWorld::Enter());
        check();
    });
}

TEST(GoalsTest, FirstGoalAppearsAfterTheLastLesson)
{
    TestWorld::PlayTutorial([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_EQ(TestWorld::Read("GamingPanel/m_BtnMission/m_TxtDes"), "");
        GuideProgress::FinishLessons();
        Send(Events::OnGuideFinish, Define::KEY_GUIDE_INDEX);
        EXPECT_EQ(TestWorld::Read("GamingPanel/m_BtnMission/m_TxtDes"), "Build the Log Store");
    });
}

TEST(GoalsTest, WhatWasDoneInLessonsIsNotPaid)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        for (const BuildingId building : {BuildingId::LOG_STORE, BuildingId::PEELING_MILL})
            ASSERT_TRUE(Unlock(building));
        WorldInfoMgr::data().guideMissionData.reset();
        TestWorld::Run(0.1);
    });
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_EQ(WorldInfoMgr::data().guideMissionData->finishMissionNum, 2);
        EXPECT_EQ(TestWorld::Read("GamingPanel/m_BtnMission/m_TxtDes"), "Log Store: new helper");
        TestWorld::Run(5);
        EXPECT_EQ(Owned(ItemTypeEnum::Gem), 0);
    });
}

TEST(GoalsTest, CountContinuesAfterRestart)
{
    constexpr int GUESTS = 4'000'005;
    const auto serve = [](int sold) { Send(Events::OnCustomerRequireComplete, 0, sold, ItemTypeEnum::Log); };
    TestWorld::Play([&] {
        ASSERT_TRUE(TestWorld::Enter());
        serve(1);
        serve(0); // left without anything
        serve(2);
        EXPECT_EQ(GoalById(GUESTS).curNum, 2);
    });
    TestWorld::Play([&] {
        ASSERT_TRUE(TestWorld::Enter());
        serve(1);
        EXPECT_EQ(GoalById(GUESTS).curNum, 3);
    });
}
