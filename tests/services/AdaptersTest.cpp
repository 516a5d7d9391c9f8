#include <gmock/gmock.h>

#include "engine/platform/Settings.h"
#include "framework/core/AppConfig.h"
#include "services/ads/NetworkNames.h"
#include "services/sdk/AppsflyerDataAdapter.h"
#include "services/sdk/DataAnalysisMgr.h"
#include "services/sdk/DeviceInfo.h"
#include "services/sdk/OstrumEvtDefine.h"
#include "services/sdk/RangersAdapter.h"
#include "services/sdk/RateMgr.h"
#include "services/sdk/SDKConfig.h"
#include "services/sdk/SocialMgr.h"
#include "services/sdk/TTEvtAdapter.h"
#include "tests/framework/core/CoreTest.h"
#include "tests/framework/data/DataFolder.h"

namespace game {
namespace {
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

class AdaptersTest : public DataFolder {
protected:
    AdaptersTest()
    {
        RegisterCoreTypes();
        engine::Clock::Restart(DateTime::Of(2026, 6, 1));
        engine::Settings::DeleteAll();
        TakeWarnings();
    }
};

class RecordingAdapter : public DataAnalysisAdapter {
public:
    int GetPlatformEnum() const override { return DAPE::ALL; }
    void CustomEventDic(std::string_view event, const EventMap& parameters) override
    {
        std::string line(event);
        for (const auto& [name, value] : parameters)
            line += " " + name + "=" + value.AsText();
        Write(line);
    }
    void SetUserLevel(int level) override { Write(Format("level {0}", level)); }
    void CustomEventDuration(std::string_view event, std::int64_t duration) override
    {
        Write(Format("{0} took {1}", event, duration));
    }
    void CustomEventMapValue(std::string_view key, std::string_view value) override
    {
        Write(Format("{0}: {1}", key, value));
    }
    void CustomEventMapSend(std::string_view event) override { Write(Format("send {0}", event)); }
};
} // namespace

TEST_F(AdaptersTest, EventVariantsLimitHowOftenTheyAreSent)
{
    engine::Classes<DataAnalysisAdapter>::AddAs<RecordingAdapter>("ThinkingDataAdapter");
    DataAnalysisMgr& analytics = DataAnalysisMgr::ResetInstance();
    analytics.InitSupplement();
    TakeEvents();
    analytics.SetUserLevel(3, DAPE::Firebase);
    analytics.CustomEventDuration("w", DAPE::Firebase, 7);
    analytics.CustomEventMapValue("a", DAPE::Firebase, "b");
    analytics.CustomEventMapSend("w", DAPE::Firebase);
    EXPECT_THAT(TakeEvents(), ElementsAre("level 3", "w took 7", "a: b", "send w"));
    for (int i = 0; i < 4; ++i)
        analytics.CustomAutoSuffixEvent("x", DAPE::ALL, 1);
    EXPECT_THAT(TakeEvents(), ElementsAre("x_0", "x_1", "x", "x"));
    for (int i = 0; i < 2; ++i)
        analytics.ResetEventMap().AddEventParam("a", i).CustomAutoSuffixEventDic("v", DAPE::ALL, 0);
    EXPECT_THAT(TakeEvents(), ElementsAre("v_0 a=0", "v a=1"));
    for (const char* label : {"a", "a", "b"})
        analytics.CustomEventSingleton("y", DAPE::ALL, label);
    EXPECT_THAT(TakeEvents(), ElementsAre("y description=a", "y description=b"));
    for (int i = 0; i < 2; ++i)
        analytics.CustomEventLifeCircleSingle("z", DAPE::ALL);
    EXPECT_THAT(TakeEvents(), ElementsAre("z"));
    for (const int day : {0, 0, 1, 40}) {
        engine::Clock::Restart(DateTime::Of(2026, 6, 1) + day * 86400.0);
        analytics.CustomEventDailySingle("d", DAPE::ALL);
    }
    EXPECT_THAT(TakeEvents(), ElementsAre("d description=0", "d description=1", "d description=30"));
    analytics.CustomEventWithDate("d", DAPE::ALL, "old", 999);
    EXPECT_THAT(TakeEvents(), ElementsAre("d description=old_40"));
    DataAnalysisMgr::ResetInstance();
}

TEST_F(AdaptersTest, NetworksKeepTheirOldNames)
{
    EXPECT_EQ(NetworkNames::SwitchSdkName("FaceBook"), "fb");
    EXPECT_EQ(NetworkNames::SwitchSdkName("Drovian"), "kelvo");
    EXPECT_EQ(NetworkNames::SwitchSdkName("Pelvane"), "pelvane");
    EXPECT_EQ(NetworkNames::transSdkName("13"), "1");
    EXPECT_EQ(NetworkNames::transSdkName("58"), "99");
    const auto nameOf = [](int index) {
        return NetworkNames::PLATFORMLIST[std::size_t(NetworkNames::GetPlatformIndexByKelvosdkIndex(index))];
    };
    EXPECT_EQ(nameOf(1), "adcolony");
    EXPECT_EQ(nameOf(32), "aligames");
    for (const int without : {-1, 0, 9, 39, 40}) // "marketplace" and "pangle" are in no other list
        EXPECT_EQ(NetworkNames::GetPlatformIndexByKelvosdkIndex(without), 37);
}

TEST_F(AdaptersTest, FirstAttributionWins)
{
    AppsFlyerInstance& service = AppsFlyerInstance::S();
    service.didReceiveConversionData(R"({"campaign": "x"})");
    EXPECT_EQ(AppsFlyerInstance::source(), "");
    service.didReceiveConversionData(R"({"af_status": " Non-Organic "})");
    EXPECT_TRUE(AppsFlyerInstance::IsNonOrganicUser());
    EXPECT_THAT(TakeWarnings(), IsEmpty());
    service.didReceiveConversionData(R"({"af_status": "Organic"})");
    EXPECT_TRUE(AppsFlyerInstance::IsNonOrganicUser());
    EXPECT_EQ(TakeWarnings().size(), 1u);
    service.didReceiveConversionData("no json");
    EXPECT_TRUE(AppsFlyerInstance::IsNonOrganicUser());
}

TEST_F(AdaptersTest, FirstExperimentValueWins)
{
    TTEventSender::abConfsCallback(R"("size"="big"="colour"="red"="odd")");
    TTEventSender::abConfsCallback(R"("size"="small")");
    EXPECT_EQ(TTEventSender::GetABTestConf("size", "?"), "big");
    EXPECT_EQ(TTEventSender::GetABTestConf("colour", "?"), "red");
    EXPECT_EQ(TTEventSender::GetABTestConf("odd", "?"), "?");
    EXPECT_FALSE(RangersAdapter().InitWithConfig({})) << "must fail without an app ID";
    EXPECT_TRUE(RangersAdapter().InitWithConfig({.appId = "tidewood"}));
}

TEST_F(AdaptersTest, ReviewRequestsFollowTheirInterval)
{
    const auto callsWithRequest = [](auto request) {
        std::string calls;
        for (int i = 1; i <= 7; ++i)
            calls += request() ? std::to_string(i) : "";
        return calls;
    };
    EXPECT_EQ(callsWithRequest([] { return RateMgr::S().RequestReviewCount(3); }), "147");
    EXPECT_EQ(callsWithRequest([] { return RateMgr::S().RequestReviewAfterTimes(3); }), "36");
    RateMgr::ResetInstance();
    EXPECT_EQ(callsWithRequest([] { return RateMgr::S().RequestReviewCount(0); }), "1");
    EXPECT_EQ(callsWithRequest([] { return RateMgr::S().RequestReviewAfterTimes(0); }), "");
}

TEST_F(AdaptersTest, FrequentActionsAreReportedInBatches)
{
    OstrumEvtDefine::SetPlayerActionInterval("chop", 3);
    for (const bool isDue : {false, false, true, false})
        EXPECT_EQ(OstrumEvtDefine::AddPlayerActionCount("chop"), isDue);
    EXPECT_THAT(TakeWarnings(), IsEmpty());
    EXPECT_FALSE(OstrumEvtDefine::AddPlayerActionCount("saw"));
    EXPECT_EQ(TakeWarnings().size(), 1u);
}

TEST_F(AdaptersTest, ShareTextsAreChosenByPrefix)
{
    TDSocialAdapterTable::Reload("a\tb\tc\nstring\tstring\tstring\nId\tParam1\tParam2\n"
                                 "Share_Count\t2\t\nShare_0\tCome!\t\nShare_1\tCome!\t\nEmpty_Count\t1\t\n");
    EXPECT_EQ(SocialMgr::GetRandomLanguageConfig("Share"), "Come!");
    EXPECT_THAT(TakeWarnings(), IsEmpty());
    EXPECT_FALSE(SocialMgr::GetRandomLanguageConfig("Empty"));
    EXPECT_FALSE(SocialMgr::GetRandomLanguageConfig("Nothing"));
    EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("Invalid Count"), HasSubstr("Not Find")));
}

TEST_F(AdaptersTest, SizesDependOnScreenDensity)
{
    using Metrics = DisplayMetricsUtil;
    EXPECT_EQ(Metrics::PixelToDp(600, 2), 299);
    EXPECT_EQ(Metrics::DpToPixel(100, 1.5f), 150);
    EXPECT_EQ(Metrics::GetScreenSize(299), Metrics::ScreenSize::smartphoneSmall);
    EXPECT_EQ(Metrics::GetScreenSize(300), Metrics::ScreenSize::smartphone);
    EXPECT_EQ(Metrics::GetResolutionType(1), Metrics::ResolutionType::mdpi);
}
} // namespace game
