#include <gmock/gmock.h>

#include "engine/platform/Files.h"
#include "engine/platform/Keys.h"
#include "framework/ui/UIMgr.h"
#include "game/ids/panels/Menu.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/PublisherSdk.h"
#include "tests/play/Island.h"

using namespace game;
using enum AdEvent;
using testing::ElementsAre;

TEST(PublisherTest, AdPaysOnlyIfWatchedToTheEnd)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        PublisherSdk& publisher = PublisherSdk::S();
        std::vector<AdEvent> events;
        publisher.onAdEvent = {&publisher, [&events](AdKind, AdEvent event) {
                                   if (event != Loaded) // the game loads ads as well
                                       events.push_back(event);
                               }};
        const auto Watch = [&](AdKind kind, double seconds) {
            events.clear();
            publisher.LoadAd(kind);
            TestWorld::Run(1);
            publisher.ShowAd(kind);
            TestWorld::Run(seconds);
            TestWorld::Click("AdCardPanel/m_Bg/m_BtnClose");
            TestWorld::Run(0.5);
            return events;
        };
        EXPECT_THAT(Watch(AdKind::RewardVideo, 6), ElementsAre(ShowSuccess, CloseRewarded));
        EXPECT_THAT(Watch(AdKind::RewardVideo, 3), ElementsAre(ShowSuccess, Close));
        EXPECT_THAT(Watch(AdKind::Interstitial, 6), ElementsAre(ShowSuccess, Close));

        events.clear();
        publisher.ShowAd(AdKind::RewardInter); // none is loaded, and the game loads none by itself
        EXPECT_THAT(events, ElementsAre()) << "must not be called back during the call";
        TestWorld::Run(0.1);
        EXPECT_THAT(events, ElementsAre(ShowFail));
    });
}

TEST(PublisherTest, BackKeyClosesAdOnceItHasPaid)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        PublisherSdk& publisher = PublisherSdk::S();
        publisher.LoadAd(AdKind::RewardVideo);
        TestWorld::Run(1);
        publisher.ShowAd(AdKind::RewardVideo);
        TestWorld::Run(3);
        PressBackKey();
        TestWorld::Run(3);
        EXPECT_TRUE(isOpen(Panels::AdCardPanel)) << "the back key must not close an ad before its reward";
        PressBackKey();
        TestWorld::Run(0.5);
        EXPECT_FALSE(isOpen(Panels::AdCardPanel));
    });
}

TEST(PublisherTest, PlayerReadsPrivacyPageAndSendsFeedback)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        UIMgr::S().OpenPanel(Panels::SettingPanel);
        TestWorld::Run(0.5);
        EXPECT_EQ(TestWorld::Read("m_TxtUserId"), Format("ID {0}", PublisherSdk::S().deviceId()));
        TestWorld::Show("settings");
        TestWorld::Click("SettingPanel/m_Bg/m_BtnPrivary");
        TestWorld::Run(0.5);
        TestWorld::Show("privacy");
        EXPECT_EQ(TestWorld::Read("ReadingPanel/m_Bg/title"), "Privacy");
        TestWorld::Click("ReadingPanel/m_Bg/m_BtnClose");
        TestWorld::Run(0.5);

        TestWorld::Click("SettingPanel/m_Bg/m_BtnFeedBack");
        TestWorld::Run(0.5);
        TestWorld::Click("LetterPanel/m_Bg/m_Letter");
        const auto isSent = [] {
            TestWorld::Run(0.1);
            TestWorld::Click("LetterPanel/m_Bg/m_BtnSend");
            TestWorld::Run(0.5);
            return !UIMgr::S().FindPanel(SDKUI::LetterPanel);
        };
        engine::Keys::Type("   ");
        ASSERT_FALSE(isSent()) << "must not send blank feedback";
        TestWorld::Click("LetterPanel/m_Bg/m_Letter");
        engine::Keys::Type("More boats, please!");
        TestWorld::Run(0.1);
        TestWorld::Show("letter");
        EXPECT_TRUE(isSent());
        const std::string letters = engine::Files::Read(engine::Files::dataFolder() + "/letters.txt").value_or("");
        EXPECT_THAT(letters, testing::HasSubstr("  More boats, please!\n"));
    });
}
