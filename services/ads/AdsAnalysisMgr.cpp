#include "services/ads/AdsAnalysisMgr.h"

#include "engine/platform/Settings.h"

namespace game {
using engine::Settings;

constexpr std::string_view PLAY_MINTIME = "Play_MinTime", LAST_VIDEO_SHOW_TIME = "video_showtime";

static void CountUp(std::string_view key) { Settings::Set(key, Settings::Int(key) + 1); }

void AdsAnalysisMgr::AddRewardShowCount()
{
    CountUp("Reward_Show_Count");
    SetLastVideoShowTime(Settings::Int(PLAY_MINTIME));
}

void AdsAnalysisMgr::AddInterShowCount() { CountUp("Inter_Show_Count"); }
void AdsAnalysisMgr::SetGameProcess() { CountUp("Game_Process"); }

int AdsAnalysisMgr::lastVideoShowTime() { return Settings::Int(LAST_VIDEO_SHOW_TIME); }
void AdsAnalysisMgr::SetLastVideoShowTime(int minute) { Settings::Set(LAST_VIDEO_SHOW_TIME, minute); }
int AdsAnalysisMgr::lastShowVideoPassTime() { return Settings::Int(PLAY_MINTIME) - lastVideoShowTime(); }
} // namespace game
