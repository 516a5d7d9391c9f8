#include "services/ads/AdEventLogger.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "framework/core/Log.h"
#include "services/ads/AdValueEvtMgr.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void AdEventLogger::LogImpression(AdKind kind, bool isRewarded)
{
    const auto name = [kind]() -> std::string_view {
        switch (kind) {
        case AdKind::Interstitial: return "s_inter_imp";
        case AdKind::RewardVideo: return "s_reward_video_imp";
        case AdKind::RewardInter: return "s_reward_inter_imp";
        case AdKind::MixView: return "s_mix_view_imp";
        case AdKind::MixFullScreen: return "s_mix_full_screen_imp";
        default: return "";
        }
    }();
    if (!name.empty())
        DataAnalysisMgr::S().CustomEvent(name, DAPE::ThinkingData, isRewarded);
}

void AdEventLogger::LogRevenue(AdKind kind, const AdInfo& info)
{
    if (!isFullScreen(kind) && kind != AdKind::Banner)
        return;
    if (!(info.revenue > 0))
        return Log::i("#AD adHandlerInfo.revenue:{0}", info.revenue);
    AdValueEvtMgr::RecordAdRevenue(info.revenue);
    DataAnalysisMgr::S().ResetEventMap().CustomEventDic("ad_impression", DAPE::Firebase);
    AdValueEvtMgr::RecordAdTimes(kind, 1);
}

int AdEventLogger::fromNetworkNameMax(std::string_view network)
{
    constexpr std::pair<std::string_view, int> CODES[] = {{"AdColony", 1},
                                                          {"Google AdMob", 2},
                                                          {"AppLovin", 3},
                                                          {"Chartboost", 4},
                                                          {"IronSource", 6},
                                                          {"MoPub", 7},
                                                          {"Unity Ads", 8},
                                                          {"Fyber", 10},
                                                          {"InMobi", 11},
                                                          {"Vungle", 12},
                                                          {"Tapjoy", 22},
                                                          {"Mintegral", 28},
                                                          {"Google Ad Manager", 13},
                                                          {"Nend", 29},
                                                          {"Maio", 31},
                                                          {"Pangle", 39},
                                                          {"APPLOVIN_EXCHANGE", 57}};
    const std::string lower = engine::LowerCase(network);
    if (lower.find("facebook") != lower.npos)
        return 5;
    if (lower.find("verve") != lower.npos)
        return 59;
    const auto known = std::ranges::find(CODES, network, &std::pair<std::string_view, int>::first);
    return known == std::end(CODES) ? 0 : known->second;
}
} // namespace game
