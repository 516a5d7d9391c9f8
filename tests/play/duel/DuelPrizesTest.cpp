#include <gtest/gtest.h>

#include "engine/base/SkipCalendarTime.h"
#include "game/duel/KorvinBattleMgr.h"
#include "game/ids/panels/Duel.h"
#include "game/tables/BattleTables.h"
#include "tests/play/Island.h"
#include "tests/play/duel/DuelRecords.h"

using namespace game;

static constexpr double DAY = 86400;

TEST(DuelPrizesTest, WeeklyPrizeComesWhenItsCountdownEnds)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        for (int day = 0; day < 7; ++day) {
            Battle().strFirstStartTime = Clock::now().date() + -day * DAY;
            Battle().passWeek = Battle().GetPassWeek();
            engine::SkipCalendarTime(BattleRanks::GetLeftSec(RankSpan::Week) - 5);
            EXPECT_FALSE(Battle().CheckPassWeek()) << day;
            engine::SkipCalendarTime(10);
            EXPECT_TRUE(Battle().CheckPassWeek()) << day;
        }
    });
}

TEST(DuelPrizesTest, DailyPrizesSurviveClockThatRanAhead)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Battle().chestData.chestSupplyLeft = 0;
    });
    TestWorld::Play([] { ASSERT_TRUE(TestWorld::Enter()); }, -400 * DAY);
    TestWorld::Play(
        [] {
            ASSERT_TRUE(TestWorld::Enter());
            EXPECT_TRUE(Battle().CheckPassDay());
            EXPECT_EQ(Battle().chestData.chestSupplyLeft, BattleChestData::DAILY_SUPPLY);
        },
        DAY);
}

TEST(DuelPrizesTest, RankPaysOncePerDayAndWeek)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Battle().battleLvl = 58; // a tie with the best rival ranks first
        ASSERT_TRUE(EnterDuels());
        TestWorld::Click("BattleInventoryPanel/foot/ways/m_BtnRank");
        ASSERT_TRUE(WaitForPanel(Panels::BattleRankPanel));
        TestWorld::Show("rank");
        TestWorld::Click("BattleRankPanel/m_Bg/week/look");
        ASSERT_TRUE(WaitForPanel(Panels::BattleRankRewardPanel))
            << "without a prize to collect, the button should list the prizes";
        TestWorld::Show("prizes");
    });
    TestWorld::Play(
        [] {
            ASSERT_TRUE(TestWorld::Enter());
            const int chests = Chests().chestCount;
            const std::int64_t gems = Owned(ItemTypeEnum::Gem);
            ASSERT_TRUE(EnterDuels());
            TestWorld::Show("hub-prize");
            TestWorld::Click("BattleInventoryPanel/foot/ways/m_BtnRank");
            ASSERT_TRUE(WaitForPanel(Panels::BattleRankPanel));
            TestWorld::Show("rank-prize");
            TestWorld::Click("BattleRankPanel/m_Bg/week/take");
            ASSERT_TRUE(WaitForPanel(Panels::BattleRankGetRewardPanel));
            TestWorld::Show("prize");
            EXPECT_EQ(Owned(ItemTypeEnum::Gem), gems + 300);
            EXPECT_EQ(Chests().chestCount, chests + 90);
            TestWorld::Click("BattleRankGetRewardPanel/m_BtnClose");
            TestWorld::Run(0.5);
            TestWorld::Click("BattleRankPanel/m_Bg/day/take");
            ASSERT_TRUE(WaitForPanel(Panels::BattleRankGetRewardPanel));
            EXPECT_EQ(Owned(ItemTypeEnum::Gem), gems + 360);
        },
        7 * DAY);
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_FALSE(Battle().CheckPassDay() || Battle().CheckPassWeek());
    });
}

TEST(DuelPrizesTest, LastStageRepeatsAndPaysEachTime)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const TDBattleLevelConf& last = *TDBattleLevelConfTable::GetData(TDBattleLevelConfTable::count());
        Battle().battleLvl = last.id;
        for (int wins = 1; wins <= 2; ++wins) {
            KorvinBattleMgr::S().OnDuelOver(true, last);
            EXPECT_EQ(Owned(ItemTypeEnum::Gem), wins * last.rewardGem);
            EXPECT_EQ(Battle().battleLvl, last.id);
        }
    });
}
