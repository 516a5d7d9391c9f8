#include "services/sdk/SocialMgr.h"

#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
using engine::Settings;

constexpr std::string_view APP_RUNTIME_RECORD_KEY = "record_runtime_12143", RATE_RECORD_KEY = "record_rate_1202";
constexpr float NEVER_AGAIN = -1;

void SocialMgr::Init()
{
    m_StartRunningSecond = Clock::unscaled();
    Listen(EngineEventID::OnApplicationFocusChange, this, &SocialMgr::OnApplicationFocusChange);
    Listen(EngineEventID::OnApplicationQuit, this, [this] { OnApplicationFocusChange({false}); });
}

void SocialMgr::OnApplicationFocusChange(const Args& args)
{
    if (!args.Bool(0)) {
        Settings::Set(APP_RUNTIME_RECORD_KEY, GetGameTotalPlayingTime());
        Settings::Save();
    }
    m_StartRunningSecond = Clock::unscaled();
}

float SocialMgr::GetGameTotalPlayingTime() const
{
    return Settings::Float(APP_RUNTIME_RECORD_KEY) + float(Clock::unscaled() - m_StartRunningSecond);
}

bool SocialMgr::NeedShowRatePanel() const
{
    constexpr float PAUSE = 1200;
    const float last = Settings::Float(RATE_RECORD_KEY, 1);
    return last >= 0 && GetGameTotalPlayingTime() > last + PAUSE;
}

void SocialMgr::RecordOpenRatePanel()
{
    Settings::Set(RATE_RECORD_KEY, GetGameTotalPlayingTime());
    Settings::Save();
}

void SocialMgr::RecordShowRatePanel()
{
    Settings::Set(RATE_RECORD_KEY, NEVER_AGAIN);
    Settings::Save();
    DataAnalysisMgr::S().CustomEvent("OpenMarketRatePage", DAPE::ThinkingData);
}
} // namespace game
