#include <gtest/gtest.h>

#include "framework/ui/UIMgr.h"
#include "game/core/AdsPlayMgr.h"
#include "game/core/PackMgr.h"
#include "game/core/PlayerInfoMgr.h"
#include "services/ads/SDKUI.h"
#include "tests/TestWorld.h"

using namespace game;

namespace {
int s_rewards, s_failures;

void AskForReward()
{
    s_rewards = s_failures = 0;
    AdsPlayMgr::S().PlayRewardAd(
        "OfflineDouble", [](bool) { ++s_rewards; }, [] { ++s_failures; });
}

bool isAdvertOpen() { return bool(UIMgr::S().FindPanel(SDKUI::AdCardPanel)); }
} // namespace

TEST(AdsTest, OnlyAnAdvertThatWasWatchedPays)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        ASSERT_TRUE(TestWorld::RunUntil([] { return AdsPlayMgr::S().IsRewardReady(); }, 5));
        TestWorld::Show("banner");
        const int counted = PlayerInfoMgr::data().dailyAdCount;
        AskForReward();
        TestWorld::Run(1);
        TestWorld::Show("advert");
        TestWorld::Click("AdCardPanel/m_Bg/m_BtnClose");
        TestWorld::Run(0.5);
        EXPECT_FALSE(isAdvertOpen());
        EXPECT_TRUE(s_rewards == 0 && s_failures == 1);
        EXPECT_EQ(PlayerInfoMgr::data().dailyAdCount, counted);

        ASSERT_TRUE(TestWorld::RunUntil([] { return AdsPlayMgr::S().IsRewardReady(); }, 5));
        AskForReward();
        TestWorld::Run(6);
        TestWorld::Show("watched");
        TestWorld::Click("AdCardPanel/m_Bg/m_BtnDone");
        TestWorld::Run(0.5);
        EXPECT_TRUE(s_rewards == 1 && s_failures == 0);
        EXPECT_EQ(PlayerInfoMgr::data().dailyAdCount, counted + 1);
    });
}

TEST(AdsTest, TicketsAndWhoeverBoughtNoAdvertsPassWithoutOne)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const int counted = PlayerInfoMgr::data().dailyAdCount;
        PackMgr::S().AddPlayerItem(2, ItemTypeEnum::AdTicket, "test");
        AskForReward();
        EXPECT_EQ(s_rewards, 1);
        EXPECT_EQ(PackMgr::S().GetPlayerPackItemCurrent(ItemTypeEnum::AdTicket), 1);
        EXPECT_EQ(PlayerInfoMgr::data().dailyAdCount, counted);

        AdsPlayMgr::S().SetNoAllAdsMode(true);
        AskForReward();
        EXPECT_EQ(s_rewards, 1);
        EXPECT_EQ(PackMgr::S().GetPlayerPackItemCurrent(ItemTypeEnum::AdTicket), 1);
        EXPECT_EQ(PlayerInfoMgr::data().dailyAdCount, counted + 1);
        TestWorld::Run(0.2);
        EXPECT_FALSE(isAdvertOpen());
    });
}
