#include <gmock/gmock.h>

#include "services/sdk/PublisherSdk.h"
#include "tests/TestWorld.h"

using namespace game;
using enum AdEvent;
using testing::ElementsAre;

TEST(PublisherTest, AnAdvertPaysWhoWatchesItToTheEnd)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        PublisherSdk& publisher = PublisherSdk::S();
        std::vector<AdEvent> events;
        publisher.onAdEvent = {&publisher, [&events](AdKind, AdEvent event) {
                                   if (event != Loaded) // the game loads, too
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
        publisher.ShowAd(AdKind::Interstitial); // nothing is loaded
        EXPECT_THAT(events, ElementsAre()) << "never inside the call";
        TestWorld::Run(0.1);
        EXPECT_THAT(events, ElementsAre(ShowFail));
    });
}
