#include <gtest/gtest.h>

#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Scene.h"
#include "framework/core/AppConfig.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Helper.h"
#include "framework/data/AudioMgr.h"
#include "game/ads/AdsPlayMgr.h"
#include "game/ids/events/Buildings.h"
#include "game/records/PackMgr.h"
#include "game/tables/BuildingTables.h"
#include "game/upgrades/UpgradeHandler.h"
#include "services/ads/AdsMgr.h"
#include "services/sdk/DataAnalysisMgr.h"
#include "tests/play/Island.h"

using namespace game;

namespace {
// The analytics log of debug builds. Sent() returns the parameters of an event, one text for each time it was sent.
std::string Written() { return engine::Files::Read(engine::Files::dataFolder() + "/analytics.log").value_or(""); }

std::vector<std::string> Sent(std::string_view event)
{
    std::vector<std::string> sent;
    for (const std::string& line : Helper::Split(Written(), '\n'))
        if (line.find(Format("\"event\":\"{0}\"", event)) != std::string::npos)
            sent.push_back(line.substr(line.find("\"with\":") + 7));
    return sent;
}

bool isIn(const std::vector<std::string>& sent, std::string_view text)
{
    return sent.size() == 1 && sent[0].find(text) != std::string::npos;
}
} // namespace

TEST(AnalyticsTest, ReportsFirstStartAndEachDayOnce)
{
    constexpr double DAY = 86400;
    TestWorld::Play([] {
        AppConfig::S().m_AppMode = APP_MODE::DebugMode;
        TestWorld::Run(20);
        EXPECT_TRUE(isIn(Sent("s_startapp"), R"("daily_count":1,"fps")")) << "the start should be reported once";
        EXPECT_TRUE(isIn(Sent("s_first_open"), R"("install_version":"1.0.0")"));
        EXPECT_TRUE(isIn(Sent("s_retention_day"), R"("retention_day":0)"));
    });
    TestWorld::Play(
        [] {
            AppConfig::S().m_AppMode = APP_MODE::DebugMode;
            TestWorld::Run(20);
            EXPECT_TRUE(isIn(Sent("s_startapp"), R"("daily_count":1,)"));
            EXPECT_TRUE(isIn(Sent("s_startapp"), R"("total_count":2)"));
            EXPECT_TRUE(Sent("s_first_open").empty());
            EXPECT_TRUE(isIn(Sent("s_retention_day"), R"("retention_day":1)"));
        },
        DAY);
}

TEST(AnalyticsTest, ReportsTutorialProgress)
{
    TestWorld::PlayTutorial([] {
        AppConfig::S().m_AppMode = APP_MODE::DebugMode;
        ASSERT_TRUE(TestWorld::Enter());
        TestWorld::Run(1);
        EXPECT_TRUE(isIn(Sent("s_guide"), R"("id":10000,)") && isIn(Sent("s_guide"), R"("status":"start")"));
        TestWorld::Click("GuideTalkPanel/m_TranTalk/m_BtnOK");
        TestWorld::Run(1);
        ASSERT_EQ(Sent("s_guide").size(), 3u);
        EXPECT_NE(Sent("s_guide")[1].find(R"("status":"finish")"), std::string::npos);
        EXPECT_NE(Written().find(R"("onUserGuideStep":"hello_Finish")"), std::string::npos)
            << "the publisher should be notified as well";
    });
}

TEST(AnalyticsTest, CountsEventsAcrossAllServices)
{
    TestWorld::Play([] {
        AppConfig::S().m_AppMode = APP_MODE::DebugMode;
        TestWorld::Run(1);
        DataAnalysisMgr& analytics = DataAnalysisMgr::S();
        analytics.CustomEvent("p_test", DAPE::Firebase);
        analytics.BeginTrackTimeEvent("p_test", DAPE::ThinkingData);
        TestWorld::Run(2);
        analytics.ResetEventMap().AddEventParam("who", "me").CustomEventDic("p_test", DAPE::ThinkingData);
        EXPECT_TRUE(isIn(Sent("p_test"), R"("s_event_times":1,"who":"me"})"));
        EXPECT_TRUE(isIn(Sent("p_test"), R"("duration":2.0)"));

        TestWorld::Expect("The event already has \"who\"");
        analytics.AddEventParam("who", "you").CustomEventDic("p_again", DAPE::ALL);
        EXPECT_TRUE(isIn(Sent("p_again"), "\"me\""));

        AudioMgr::S().SetIsMusicEnable(false);
        EXPECT_TRUE(isIn(Sent("s_sound_state"), R"("music_state":false)"));
    });
}

TEST(AnalyticsTest, ReportsAdRevenueAndTenBannersTogether)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter()); // shows the first banner
        const auto earned = [] { return engine::Settings::Text("ad_total_revenue_key", "0"); };
        const auto reported = [] { return DataAnalysisMgr::GetEventSendTimes("ad_impression"); };
        int banners = 0;
        for (; reported() == 0 && banners < 10; ++banners) {
            EXPECT_EQ(earned(), "0");
            AdsMgr::S().ShowBanner(false);
            AdsMgr::S().ShowBanner(true);
            TestWorld::Run(0.1);
        }
        EXPECT_TRUE(banners > 5 && reported() == 1);
        EXPECT_EQ(earned(), "0.01");
        ASSERT_TRUE(TestWorld::RunUntil([] { return AdsPlayMgr::S().IsRewardReady(); }, 10));
        AdsPlayMgr::S().PlayRewardAd("test", {});
        WatchAd();
        EXPECT_EQ(reported(), 2);
        EXPECT_EQ(earned(), "0.011");
        EXPECT_EQ(engine::Settings::Int("ad_rewardvideo_times_key"), 1);
    });
}

TEST(AnalyticsTest, ReportsEventsInTheWorld)
{
    TestWorld::Play([] {
        AppConfig::S().m_AppMode = APP_MODE::DebugMode;
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_TRUE(isIn(Sent("p_sys_lang"), "\"lang\""));
        PackMgr::S().AddPlayerItem(1000, ItemTypeEnum::Coin, "test");

        const UpgradeId backpack = TDRoleConfTable::GetData(1)->packUpId;
        GetUpgradeItem(backpack)->Buy(PaidBy::Coins);
        EXPECT_TRUE(isIn(Sent("p_upgrade"),
                         Format(R"("p_upgrade_id":{0},"p_upgrade_level":2,"p_upgrade_method":"coin")", backpack)));

        Send(Events::OnBuildingUnlock, 0, BuildingId(1001));
        EXPECT_TRUE(isIn(Sent("p_unlock_building"), R"("p_building_id":1001)"));

        TestWorld::WalkTo(engine::Scene::Find("Building_1")->Child("Tree_0")->position() + Vec3(0.5f, 0, -1));
        EXPECT_TRUE(TestWorld::RunUntil([] { return !Sent("p_cut_tree").empty(); }, 5));
    });
}
