#include <gmock/gmock.h>

#include "services/ads/AdInterface.h"
#include "services/sdk/RemoteConfigTable.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

// A fake ad network. It records requests and sends only the events that the test triggers.
class Network : public AdAdapter {
public:
    std::map<std::string, Run<AdEvent>> units;
    std::string error = "No Fill";
    bool needsPause = false; // pauses after each ad
    bool throwsOnLoad = false;

    std::string_view adPlatform() const override { return "test"; }
    void Load(const TDAdConfig& unit, const Run<AdEvent>& listener) override
    {
        Write("load " + unit.id);
        if (throwsOnLoad)
            throw std::runtime_error("no connection");
        units[unit.id] = listener;
    }
    bool isReady(const TDAdConfig&) const override { return true; }
    void Show(const TDAdConfig& unit, std::string_view scene) override
    {
        Write("show " + unit.id + " for " + std::string(scene));
    }
    std::string lastError(const TDAdConfig&) const override { return error; }
    bool isFrquencyControl(const TDAdConfig&) const override { return needsPause; }
    void ShowBanner(bool, PelBannerLocation) override {}
};

class AdUnitsTest : public CoreTest {
protected:
    AdUnitsTest()
    {
        TDRemoteConfigTable::Reload("\t\nstring\tstring\nId\tValue\nad_fullscreen_load_offset\t3\n"
                                    "ad_failed_wait_duration\t10\nad_failed_wait_add_offset\t5\n"
                                    "ad_max_loaded_count\t12\n");
        for (const TDAdConfig* unit : {&poor, &rich})
            videos.Add(*unit, network);
        videos.PreLoadAd();
    }
    bool Show()
    {
        return videos.ShowAd("OfflineDouble",
                             {&network, [](AdEvent event) { Write(std::string(engine::EnumName(event))); }});
    }

    const TDAdConfig rich{.id = "rich", .adType = AdKind::RewardVideo, .adPlatform = "test", .ecpm = 100},
        poor{.id = "poor", .adType = AdKind::RewardVideo, .adPlatform = "test", .ecpm = 50};
    Network network;
    AdInterface videos{AdKind::RewardVideo};
};
} // namespace

TEST_F(AdUnitsTest, CheaperUnitFillsInForTheBetterOne)
{
    std::vector<bool> reported;
    videos.On_AdStateUpdateEvent.Add({&network, [&reported](bool isReady) { reported.push_back(isReady); }});
    PassSeconds(3);
    EXPECT_THAT(TakeEvents(), ElementsAre("load rich"));
    PassSeconds(3);
    EXPECT_THAT(TakeEvents(), ElementsAre("load poor"));
    network.units["poor"](AdEvent::Loaded);
    network.units["rich"](AdEvent::Loaded);
    EXPECT_TRUE(videos.CheckIsAdReady("TEST") && !videos.CheckIsAdReady("other"));
    PassSeconds(10);
    EXPECT_TRUE(Show());
    EXPECT_FALSE(Show()) << "must not show two ads at the same time";
    EXPECT_THAT(TakeEvents(), ElementsAre("show rich for OfflineDouble"));
    network.units["rich"](AdEvent::ShowSuccess);
    network.units["rich"](AdEvent::Close);
    network.units["rich"](AdEvent::CloseRewarded); // only the first answer counts
    EXPECT_THAT(TakeEvents(), ElementsAre("ShowSuccess", "Close"));
    EXPECT_TRUE(Show());
    EXPECT_THAT(TakeEvents(), ElementsAre("show poor for OfflineDouble"));
    EXPECT_THAT(reported, ElementsAre(true, false));
}

TEST_F(AdUnitsTest, PauseGrowsWithConsecutiveFailures)
{
    PassSeconds(3);
    const auto SecondsUntilNextLoad = [this] {
        network.units["rich"](AdEvent::LoadFail);
        TakeEvents();
        for (int seconds = 1; seconds < 100; ++seconds) {
            RunFrames(60);
            if (const auto lines = TakeEvents(); std::ranges::count(lines, "load rich") > 0)
                return seconds;
        }
        return 0;
    };
    for (const int pause : {10, 15, 20}) // plus up to three seconds until the next request
        EXPECT_THAT(SecondsUntilNextLoad(), testing::AllOf(testing::Ge(pause), testing::Le(pause + 4)));
    network.units["rich"](AdEvent::Loaded);
    EXPECT_TRUE(Show());
    network.units["rich"](AdEvent::ShowFail);
    RunFrames(60 * 14);
    EXPECT_THAT(TakeEvents(), testing::Contains("load rich"));
}

TEST_F(AdUnitsTest, PauseDependsOnTheKindOfAd)
{
    const struct {
        AdKind kind;
        int first, second;
    } cases[] = {
        {AdKind::RewardVideo, 10, 15}, {AdKind::Banner, 30, 40}, {AdKind::MRec, 30, 40}, {AdKind::MixView, 10, 13}};
    for (const auto& test : cases) {
        const TDAdConfig row{.id = "unit", .adType = test.kind, .adPlatform = "test"};
        AdHandler unit(row, network);
        for (const int seconds : {test.first, test.second}) {
            unit.PreLoadAd();
            network.units["unit"](AdEvent::LoadFail);
            PassSeconds(seconds - 1);
            EXPECT_EQ(unit.adState(), AdState::Failed) << seconds;
            PassSeconds(2);
            EXPECT_EQ(unit.adState(), AdState::NONE) << seconds;
        }
    }
}

TEST_F(AdUnitsTest, NetworkMayRequirePauseAfterEachAd)
{
    network.needsPause = true;
    PassSeconds(3);
    network.units["rich"](AdEvent::Loaded);
    EXPECT_TRUE(Show());
    network.units["rich"](AdEvent::ShowSuccess);
    network.units["rich"](AdEvent::CloseRewarded);
    EXPECT_EQ(videos.GetAdHandlerByPlatform("test")->conf().id, "poor");
    EXPECT_EQ(videos.GetHandlerList()[0]->adState(), AdState::Failed);
    PassSeconds(11);
    EXPECT_NE(videos.GetHandlerList()[0]->adState(), AdState::Failed);
}

// The game doesn't wait for a network that has reported a serious error, but still retries it.
TEST_F(AdUnitsTest, SeriousErrorPausesTheNetwork)
{
    PassSeconds(3);
    network.units["rich"](AdEvent::LoadFail);
    EXPECT_TRUE(videos.isAdExpected()) << "a missing ad is no serious error";
    network.error = "wrong key";
    PassSeconds(3);
    network.units["poor"](AdEvent::LoadFail);
    EXPECT_FALSE(videos.isAdExpected());
    PassSeconds(20);
    EXPECT_THAT(TakeEvents(), testing::Contains("load poor"));
    network.units["rich"](AdEvent::LoadFail); // the pause isn't extended
    PassSeconds(14);
    EXPECT_FALSE(videos.isAdExpected());
    PassSeconds(2);
    EXPECT_TRUE(videos.isAdExpected());
    network.units["poor"](AdEvent::Loaded);
    EXPECT_TRUE(Show());
}

TEST_F(AdUnitsTest, UnitsAreFoundByTheirNetwork)
{
    TDAdConfigTable::Reload(
        "\t\t\nstring\tint\tstring\nId\tAdType\tAdPlatform\na\t1\tPelvane \nb\t2\tpelvane\nc\t2\tother\n");
    EXPECT_EQ(TDAdConfigTable::GetAdDataByPlatform(" PELVANE").size(), 2u);
    const auto videos = TDAdConfigTable::GetAdDataByPlatformAndType("pelvane", AdKind::RewardVideo);
    ASSERT_EQ(videos.size(), 1u);
    EXPECT_EQ(videos[0]->id, "b");
    TDAdConfigTable::RefreshDataList(
        {{.id = "new", .adType = AdKind::MRec, .adPlatform = "Other", .unitIDAndroid = "7", .forChild = true}});
    ASSERT_EQ(TDAdConfigTable::GetAdDataByPlatform("other").size(), 1u);
    EXPECT_EQ(TDAdConfigTable::Find("new")->unitIDAndroid, "7");
    EXPECT_TRUE(TDAdConfigTable::Find("new")->forChild);
    EXPECT_FALSE(TDAdConfigTable::Find("a"));
}

TEST_F(AdUnitsTest, ParsesBirthdays)
{
    constexpr std::string_view HEAD = "\t\nstring\tstring\nId\tBirthday\n";
    TDAdConfigTable::Reload(Format("{0}a\t1990_12_24\nb\t\n", HEAD));
    EXPECT_EQ(TDAdConfigTable::Find("a")->birthDayTime, engine::DateTime::Of(1990, 12, 24));
    EXPECT_FALSE(TDAdConfigTable::Find("b")->birthDayTime);
    TDAdConfig wrong{.birthday = "1990_13_24"};
    EXPECT_THROW(wrong.Reset(), std::invalid_argument) << "an invalid date should reject the table";
}

TEST_F(AdUnitsTest, FailingNetworkIsRetried)
{
    network.throwsOnLoad = true;
    PassSeconds(3);
    network.throwsOnLoad = false;
    PassSeconds(3);
    EXPECT_THAT(TakeEvents(), ElementsAre("load rich", "load poor"));
}

TEST_F(AdUnitsTest, UnresponsiveNetworkNeverBlocksTheGame)
{
    PassSeconds(3);
    TakeEvents();
    PassSeconds(60 + 10 + 3);
    EXPECT_THAT(TakeEvents(), testing::Contains("load rich")) << "should load again if the network doesn't answer";
    network.units["rich"](AdEvent::Loaded);
    EXPECT_TRUE(Show());
    TakeEvents();
    PassSeconds(10);
    EXPECT_THAT(TakeEvents(), testing::Contains("ShowFail"));
    network.units["poor"](AdEvent::Loaded);
    EXPECT_TRUE(Show()) << "the next ad should work";
}
} // namespace game
