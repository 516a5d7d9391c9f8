#include "services/ads/AdsAnalysisMgr.h"

#include "engine/platform/Settings.h"

namespace game {
using engine::Settings;

static void CountUp(std::string_view key) { Settings::Set(key, Settings::Int(key) + 1); }

void AdsAnalysisMgr::AddRewardShowCount() { CountUp("Reward_Show_Count"); }
void AdsAnalysisMgr::AddInterShowCount() { CountUp("Inter_Show_Count"); }
} // namespace game
