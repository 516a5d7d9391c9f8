#include <vector>

#include <gtest/gtest.h>

#include "game/goals/FormerGoals.h"
#include "game/records/GuideMissionData.h"
#include "game/tables/TownTables.h"

using namespace game;

namespace {
constexpr const char* HEAD =
    "\t\t\t\t\t\t\t\t\t\t\nint\tint\tstring\tstring\tstring\tstring\tint\tstring\tstring\tstring\tint\n"
    "Id\tOrderId\tPreMissionIds\tHandler\tEventId\tEventPara\tTarget\tMissionDes\tIconName\t"
    "RewardType\tRewardNum\n";

std::string Row(int id, int order, const std::string& before, const std::string& what, int target)
{
    return std::to_string(id) + "\t" + std::to_string(order) + "\t" + before + "\t" + what + "\t" +
           std::to_string(target) + "\t\t\tGem\t5\n";
}

const std::string BUILD = "GuideMissionUnlockHandler\tOnBuildingUnlock\t101";
const std::string UPGRADES = "GuideMissionHandler\tOnUpgradeInfo\t";

int Nothing(const TDGuideMission&) { return 0; }

void Reach(GuideMissionData& goals, int id)
{
    goals.GetMissionById(id)->curNum = ConfOf(*goals.GetMissionById(id)).target;
}

void Pay(GuideMissionData& goals, int id)
{
    ASSERT_TRUE(goals.FindUnpaid());
    ASSERT_EQ(goals.FindUnpaid()->missionId, id);
    goals.FindUnpaid()->isFinish = true;
    goals.GetCurMission(goals.GetMissionById(id));
}
} // namespace

TEST(Goals, ThreeAreCurrentInTheOrderOfTheTableUntilTheyArePaid)
{
    TDGuideMissionTable::Reload(HEAD + Row(40, 4, "", UPGRADES, 5) + Row(10, 1, "", UPGRADES, 5) +
                                Row(20, 2, "", UPGRADES, 5) + Row(25, 3, "50", UPGRADES, 5) +
                                Row(30, 3, "", UPGRADES, 5) + Row(50, 5, "", UPGRADES, 5));
    GuideMissionData goals;
    goals.Init(0, &Nothing);
    EXPECT_EQ(goals.CurMissionRecord, (std::vector{10, 20, 30}));
    Reach(goals, 50); // before its turn
    EXPECT_FALSE(goals.FindUnpaid());
    Reach(goals, 20);
    EXPECT_EQ(goals.CurMissionRecord, (std::vector{10, 20, 30}));
    Pay(goals, 20);
    EXPECT_EQ(goals.CurMissionRecord, (std::vector{10, 30, 25})) << "the goal before it has been reached";
    Reach(goals, 10);
    Pay(goals, 10);
    EXPECT_EQ(goals.CurMissionRecord, (std::vector{30, 25, 40}));
    for (const int id : {25, 30, 40})
        Reach(goals, id);
    GuideMissionData restarted = goals; // the current goals aren't saved
    restarted.CurMissionRecord.clear();
    restarted.CurMaxOrderId = 0;
    restarted.Init(0, &Nothing);
    for (const int id : {25, 30, 40, 50})
        Pay(restarted, id);
    EXPECT_FALSE(restarted.FindUnpaid());
    EXPECT_TRUE(restarted.CurMissionRecord.empty());
}

TEST(Goals, EachEventCountsOnceAndReachedGoalsSurviveTheNextMap)
{
    TDGuideMissionTable::Reload(HEAD + Row(1, 1, "", BUILD, 1) + Row(2, 2, "", UPGRADES, 3));
    GuideMissionData goals;
    goals.Init(0, &Nothing);
    const auto isBuilt = [](const TDGuideMission&) { return 1; };
    EXPECT_EQ(goals.Update(EventID::OnUpgradeInfo, &Nothing), std::vector{2});
    EXPECT_EQ(goals.Update({}, isBuilt), std::vector{1});
    EXPECT_EQ(goals.Update({}, &Nothing), std::vector<int>()) << "the next map has no buildings yet";
    goals.Init(1, &Nothing);
    EXPECT_TRUE(isComplete(*goals.GetMissionById(1)));
    EXPECT_EQ(goals.GetMissionById(2)->curNum, 1);
    for (int i = 0; i < 5; ++i)
        goals.Update(EventID::OnUpgradeInfo, &Nothing);
    EXPECT_EQ(goals.GetMissionById(2)->curNum, 3);
}

TEST(Goals, PlayersOnALaterMapContinueThere)
{
    TDGuideMissionTable::Reload(HEAD + Row(1, 1, "", BUILD, 1) + Row(2, 2, "", UPGRADES, 100) +
                                Row(3, 1001, "2", UPGRADES, 110) + Row(4, 1002, "3", UPGRADES, 150) +
                                Row(5, 2001, "4", UPGRADES, 200));
    GuideMissionData goals;
    goals.lstRecords.emplace_back().missionId = 99; // a row of an older table
    goals.Init(1, [](const TDGuideMission& goal) { return goal.kind == GoalKind::Event ? 20 : 0; });
    EXPECT_EQ(goals.finishMissionNum, 3) << "what was done before isn't paid";
    EXPECT_FALSE(goals.FindUnpaid());
    EXPECT_EQ(goals.CurMissionRecord, std::vector{4});
    EXPECT_EQ(goals.GetMissionById(4)->curNum, 120);
    EXPECT_EQ(goals.GetMissionById(5)->curNum, 120);
}

TEST(Goals, NewGoalsContinueTheCountOfOlderSaves)
{
    const std::string boats = "GuideMissionHandler\tOnVehicleGo\t";
    TDGuideMissionTable::Reload(HEAD + Row(1, 1, "", boats, 10) + Row(4, 4, "", boats, 40));
    GuideMissionData goals;
    goals.Init(0, &Nothing);
    for (int i = 0; i < 25; ++i)
        goals.Update(EventID::OnVehicleGo, &Nothing);
    TDGuideMissionTable::Reload(HEAD + Row(1, 1, "", boats, 10) + Row(2, 2, "", boats, 20) + Row(3, 3, "2", boats, 30) +
                                Row(4, 4, "3", boats, 40));
    goals.Init(0, &Nothing);
    EXPECT_TRUE(isComplete(*goals.GetMissionById(2)));
    EXPECT_EQ(goals.GetMissionById(3)->curNum, 25);
}

TEST(Goals, UnpaidGoalsOfOlderSavesAreCounted)
{
    constexpr int ALL = 289, GUESTS = 300;
    GuideMissionData records;
    for (int i = 0; i < ALL; ++i) {
        GuideMissionRecord& record = records.lstRecords.emplace_back();
        record.missionId = i < ALL - 1 ? i + 1 : GUESTS;
        record.isFinish = i < 50;
    }
    EXPECT_EQ(FormerGoals::CountUnpaid(records, 50), 0);
    EXPECT_EQ(FormerGoals::CountUnpaid(records, 52), 2);
    records.lstRecords.back().curNum = 3;
    EXPECT_EQ(FormerGoals::CountUnpaid(records, 52), 3);
    records.lstRecords.pop_back(); // from an even older version, with fewer goals
    EXPECT_EQ(FormerGoals::CountUnpaid(records, 200), 0);
}
