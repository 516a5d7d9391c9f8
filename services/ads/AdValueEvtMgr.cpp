#include "services/ads/AdValueEvtMgr.h"

#include <algorithm>
#include <span>

#include "engine/base/Numbers.h"
#include "engine/platform/Settings.h"
#include "framework/core/Log.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
using engine::Settings;

namespace {
constexpr int MARKETING = DAPE::Firebase | DAPE::Appsflyer;

struct Milestones {
    std::string_view event, indexKey; // indexKey: setting with the index of the next step
    std::span<const double> steps;
};

constexpr double AD_REVENUE_STEP_ARRAY[] = {
    0.005, 0.01, 0.02, 0.03, 0.04, 0.05, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1,   1.2, 1.4, 1.6, 1.8,
    2,     2.2,  2.4,  2.6,  2.8,  3,    3.2, 3.4, 3.6, 3.8, 4,   4.3, 4.6, 4.9, 5,   5.3, 5.6, 5.9, 6,   6.3,
    6.6,   6.9,  7,    7.5,  8,    8.5,  9,   9.5, 10,  11,  12,  13,  14,  15,  16,  17,  18,  19,  20,  25};
constexpr double AD_ARPU_STEP_ARRAY[] = {0.005, 0.01, 0.02, 0.03, 0.04, 0.05, 0.06, 0.07, 0.08, 0.09, 0.1,  0.15, 0.2,
                                         0.25,  0.3,  0.35, 0.4,  0.45, 0.5,  0.55, 0.6,  0.65, 0.7,  0.75, 0.8,  0.85,
                                         0.9,   0.95, 1,    1.2,  1.4,  1.6,  1.8,  2,    2.4,  2.8,  3,    3.2,  3.6,
                                         4,     5,    6,    7,    8,    9,    10,   12,   14,   16,   18,   20};
constexpr double AD_TIME_STEP_ARRAY[] = {1,    5,    10,   15,   20,   25,   30,   35,   40,   50,  60,   70,   80,
                                         90,   100,  110,  120,  140,  160,  180,  200,  250,  300, 350,  400,  450,
                                         500,  550,  600,  650,  700,  750,  800,  850,  900,  950, 1000, 1100, 1200,
                                         1300, 1400, 1500, 1600, 1700, 1800, 1900, 2000, 2500, 3000};

constexpr Milestones REVENUE{"s_ad_target_revenue_", "ad_target_revenue_index_key", AD_REVENUE_STEP_ARRAY};
constexpr Milestones ARPU{"s_ad_arpu_", "ad_target_arpu_index_key", AD_ARPU_STEP_ARRAY};
constexpr Milestones TIMES{"s_ad_target_times_", "ad_target_count_index_key", AD_TIME_STEP_ARRAY};

constexpr std::string_view TOTAL_REVENUE = "ad_total_revenue_key", TOTAL_TIMES = "ad_total_count_key",
                           DAY_REVENUE = "ad_arpu_key", DAY_END = "ad_arpu_reset_time_key",
                           UNREPORTED_REVENUE = "ad_taichi_revenue";

double Amount(std::string_view key) { return engine::ParseNumber(Settings::Text(key)).value_or(0); }

double AddAmount(std::string_view key, double more)
{
    Settings::Set(key, engine::NumberText(Amount(key) + more));
    return Amount(key);
}

int AddCount(std::string_view key, int more)
{
    Settings::Set(key, Settings::Int(key) + more);
    return Settings::Int(key);
}

void ReportMilestones(const Milestones& milestones, double total, const Value& label = {})
{
    const int count = int(milestones.steps.size());
    for (int i = std::max(Settings::Int(milestones.indexKey), 0); i < count; ++i) {
        const double step = milestones.steps[std::size_t(i)];
        if (step > total)
            return;
        std::string name = std::string(milestones.event) + engine::NumberText(step);
        std::ranges::replace(name, '.', '_');
        DataAnalysisMgr::S().CustomEvent(name, MARKETING, label);
        if (milestones.event == ARPU.event)
            Log::i("#AD SendAdArpuRevenue:{0} CurrentValue:{1}", step, total);
        Settings::Set(milestones.indexKey, i + 1);
        Settings::Save(); // otherwise a crash could cause a second report
    }
}

// The first revenue after the end of a day still counts for that day.
void RecordDayRevenue(double dollars)
{
    constexpr double DAY = 86400;
    ReportMilestones(ARPU, AddAmount(DAY_REVENUE, dollars));
    const DateTime end = DateTime::Parse(Settings::Text(DAY_END));
    if (end > Clock::now())
        return;
    Settings::Set(DAY_REVENUE, "0");
    Settings::Set(ARPU.indexKey, 0);
    Settings::Set(DAY_END, ((end ? end : Clock::now()) + DAY).text());
}

void ReportEachCent(double dollars)
{
    constexpr double CENT = double(0.01f); // a little less, so that sums of small parts reach it
    const double unreported = AddAmount(UNREPORTED_REVENUE, dollars);
    if (unreported < CENT)
        return;
    const auto named = [](const std::string& name, const char* usual) { return name.empty() ? usual : name.c_str(); };
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("af_revenue", unreported);
    DataAnalysisMgr::S().AddEventParam(named(AdValueEvtMgr::FIREBASE_PARAM_VALUE, "value"), unreported);
    DataAnalysisMgr::S().AddEventParam(named(AdValueEvtMgr::FIREBASE_PARAM_CURRENCY, "currency"), "USD");
    DataAnalysisMgr::S().CustomEventDic("s_ad_taichi_0_01", MARKETING);
    Settings::Set(UNREPORTED_REVENUE, "0");
}
} // namespace

void AdValueEvtMgr::Init()
{
    ReportMilestones(TIMES, Settings::Int(TOTAL_TIMES), AdKind::Interstitial);
    ReportMilestones(REVENUE, Amount(TOTAL_REVENUE));
    RecordDayRevenue(0);
}

void AdValueEvtMgr::RecordAdRevenue(double dollars)
{
    if (!(dollars > 0))
        return Log::e("#AD RecordAdRevenue revenue is：{0}", dollars);
    const double total = AddAmount(TOTAL_REVENUE, dollars);
    ReportMilestones(REVENUE, total);
    RecordDayRevenue(dollars);
    ReportEachCent(dollars);
    DataAnalysisMgr::S().SetUserProp("s_ad_ltv", DAPE::ThinkingData, total);
}

void AdValueEvtMgr::RecordAdTimes(AdKind kind, int count)
{
    if (count <= 0)
        return Log::e("#RecordAdTimes count is：{0}", count);
    if (!isFullScreen(kind) && kind != AdKind::SplashAD)
        return;
    DataAnalysisMgr& hub = DataAnalysisMgr::S();
    if (isRewarded(kind))
        hub.SetUserProp("s_ad_reward_count", DAPE::ThinkingData, AddCount("ad_rewardvideo_times_key", count));
    else
        hub.SetUserProp("s_ad_inter_count", DAPE::ThinkingData, AddCount("ad_inter_times_key", count));
    const int total = AddCount(TOTAL_TIMES, count);
    ReportMilestones(TIMES, total, kind);
    hub.SetUserProp("s_ad_totalcount", DAPE::ThinkingData, total);
}
} // namespace game
