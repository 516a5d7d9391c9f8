#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/debug/Commands.h"
#include "game/ids/Define.h"
#include "game/ids/events/Shop.h"
#include "game/ids/panels/Gifts.h"
#include "game/ids/panels/World.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/shop/BonusMgr.h"
#include "tests/TestWorld.h"

using namespace game;

namespace {
BonusData& Bonus() { return PlayerInfoMgr::data().bonusData; }
Ref<SceneObject> Box() { return engine::Scene::Find("Pre_CoinBox"); }
} // namespace

TEST(BonusTest, GiftBoxDropsEveryTwoMinutesAndExpires)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_FALSE(Bonus().CheckBonusTime());
        EXPECT_TRUE(TestWorld::RunUntil([] { return Bonus().CheckBonusTime(); }, 121));
        ASSERT_TRUE(Box());
        TestWorld::Run(4);
        TestWorld::Show("box");
        TestWorld::Run(20);
        EXPECT_TRUE(Box());
        TestWorld::Run(8);
        EXPECT_FALSE(Box());
        EXPECT_GT(Bonus().leftBonusTime, 110);
        Bonus().dailyCount = Define::DAILY_EXTRA_BONUS_LIMIT;
        TestWorld::Run(130);
        EXPECT_FALSE(Box()) << "the daily limit is reached";
    });
}

TEST(BonusTest, GiftBoxNeverLandsOnThePlayersPad)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        ASSERT_TRUE(Unlock(BuildingId::LOG_STORE) && Unlock(BuildingId::PEELING_MILL));
        TestWorld::Run(1);
        const Vec3 pad = FarmMgr::S().GetBuildingById(BuildingId::PEELING_MILL)->object().FindChild("Word")->position();
        FarmMgr::S().TrsPlayer()->SetPosition(pad * Vec3(1, 0, 1));
        TestWorld::Run(0.5);
        for (int i = 0; i < 50; ++i) {
            const Vec3 landing = FarmMgr::S().GetPlayerAroundCleanGround(3);
            EXPECT_NE(landing, Vec3(0)) << "should find a free place beside the pad";
            EXPECT_GT(glm::distance(landing, pad * Vec3(1, 0, 1)), 1.8f);
        }
    });
}

// The tutorial tells the player to go and open it. A tap on its bubble does.
TEST(BonusTest, FirstBoxOpensFromEverySide)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const Vec3 middle(17, 0, 2);
        for (const Vec3 side : {Vec3(3, 0, 0), Vec3(0, 0, 3), Vec3(-3, 0, 0), Vec3(0, 0, -3), Vec3(2, 0, 2)}) {
            BonusMgr::S().GenBox(true);
            Box()->SetPosition(middle);
            FarmMgr::S().TrsPlayer()->SetPosition(middle + side);
            TestWorld::Run(2); // the box lands
            EXPECT_FALSE(UIMgr::S().FindPanel(Panels::BonusGuidePanel));
            TestWorld::WalkTo(middle + 0.4f * side, 2);
            TestWorld::Run(0.6);
            TestWorld::Click("m_BubbleEntry");
            TestWorld::Run(0.6);
            EXPECT_TRUE(UIMgr::S().FindPanel(Panels::BonusGuidePanel)) << side.x << ", " << side.z;
            EXPECT_FALSE(Box()) << "should disappear once it is opened";
            UIMgr::S().ClosePanelAsUIID(Panels::BonusGuidePanel);
        }
    });
}

TEST(BonusTest, SpeedBoostCountsRealTimeAcrossRestarts)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_EQ(WorldInfoMgr::data().boostData.AddBoostTime(550), 550);
        EXPECT_EQ(WorldInfoMgr::data().boostData.AddBoostTime(120), 600);
        TestWorld::Run(570);
        EXPECT_EQ(Clock::timeScale(), 1.5f);
    });
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_EQ(Clock::timeScale(), 1.5f);
        EXPECT_TRUE(TestWorld::RunUntil([] { return Clock::timeScale() == 1; }, 45))
            << "the boost should end after the remaining 30 s";
        WorldInfoMgr::data().boostAddData.AddBoostTime();
        TestWorld::Run(70);
        WorldInfoMgr::data().boostAddData.AddBoostTime();
        TestWorld::Run(118);
        EXPECT_TRUE(WorldInfoMgr::data().boostAddData.IsBoostOn());
        EXPECT_TRUE(TestWorld::RunUntil([] { return !WorldInfoMgr::data().boostAddData.IsBoostOn(); }, 8));
    });
}

// The clock ran a year ahead when the gifts were taken.
TEST(BonusTest, ClockSetBackDelaysOffersByOnePeriodAtMost)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const DateTime wrong = Clock::now() + 365.0 * 86400;
        Bonus().freeShopBonusTime = Bonus().freeMgrBonusTime = wrong;
        EXPECT_EQ(Bonus().GetShopFreeBonusLeftTime(), 4 * 3600);
        EXPECT_EQ(Bonus().GetMgrFreeBonusLeftTime(), 120);
        TestWorld::Run(60);
        EXPECT_LE(Bonus().GetMgrFreeBonusLeftTime(), 60);
    });
}

TEST(BonusTest, OffersOfADayAreLimited)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        for (int ad = 1; ad <= 11; ++ad) {
            Bonus().AddUpgradeDailyCount();
            EXPECT_EQ(Bonus().upgradeLeftBonusTime, std::min(30 * ad, 300)) << "ad " << ad;
        }
        for (int gift = 0; gift < 15; ++gift)
            Bonus().AddDailyCount();
        TestWorld::Run(130);
        EXPECT_FALSE(Bonus().CheckBonusTime());
        EXPECT_EQ(Bonus().leftBonusTime, 120) << "no countdown for a sixteenth gift";
        Bonus().ResetDaily();
        TestWorld::Run(115);
        EXPECT_FALSE(Bonus().CheckBonusTime());
        EXPECT_TRUE(TestWorld::RunUntil([] { return Bonus().CheckBonusTime(); }, 10));
    });
}

TEST(BonusTest, ShopBadgeAppearsWithNewFreeOffer)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const auto isBadgeVisible = [] {
            return UIMgr::S().FindPanel(Panels::GamingPanel)->object().Child("menus/m_BtnShop/badge")->isActive();
        };
        Bonus().freeShopBonusTime = Clock::now() + 5;
        TestWorld::Run(3);
        Send(Events::OnUpdateShopFree);
        EXPECT_FALSE(isBadgeVisible()) << "must not offer a free manager before there is a workshop";
        TestWorld::Run(4);
        EXPECT_TRUE(isBadgeVisible());
    });
}
