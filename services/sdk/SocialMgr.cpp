#include "services/sdk/SocialMgr.h"

#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/core/RandomHelper.h"
#include "framework/core/Timer.h"
#include "framework/data/I18Mgr.h"
#include "services/sdk/DataAnalysisMgr.h"
#include "services/sdk/SDKConfig.h"
#include "services/sdk/SDKEventID.h"

namespace game {
using engine::Settings;

constexpr std::string_view APP_RUNTIME_RECORD_KEY = "record_runtime_12143", RATE_RECORD_KEY = "record_rate_1202",
                           SHARE_TIME_RECORD_KEY = "share_key100";
constexpr float NEVER_AGAIN = -1;

void SocialMgr::Init()
{
    Log::i("Init[SocialMgr]");
    m_StartRunningSecond = Clock::unscaled();
    Listen(Events::OnApplicationFocusChange, this, [this](bool hasFocus) { RecordPlayTime(hasFocus); });
    // The last event that a web page gets.
    Listen(Events::OnApplicationPauseChange, this, [this](bool isPaused) { RecordPlayTime(!isPaused); });
    Listen(Events::OnApplicationQuit, this, [this] { RecordPlayTime(false); });
}

// Adds the time played so far. The time away doesn't count.
void SocialMgr::RecordPlayTime(bool isBack)
{
    if (!isBack) {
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
    DataAnalysisMgr::S().CustomEvent("OpenMarketRatePage", DAPE::ALL);
}

void SocialMgr::OpenMarketRatePage()
{
    m_Adapter->OpenMarketDownloadPage(SDKConfig::bundleId());
    RecordShowRatePanel();
}

void SocialMgr::OpenMarketDownloadPage(std::string_view identifier)
{
    m_Adapter->OpenMarketDownloadPage(identifier);
    DataAnalysisMgr::S().CustomEvent("CrossExt", DAPE::ALL, identifier);
}

void SocialMgr::ShareTextWithURL(std::string_view title, std::string_view message, std::string_view address)
{
    m_Adapter->ShareTextWithURL(title, message, address);
    OnShared();
}

void SocialMgr::ShareTextWithURLByPackage(std::string_view title, std::string_view message, std::string_view address,
                                          std::string_view package)
{
    m_Adapter->ShareTextWithURLByPackage(title, message, address, package);
    OnShared();
}

void SocialMgr::OnShared()
{
    Settings::Set(SHARE_TIME_RECORD_KEY, GetShareTime() + 1);
    Send(Events::OnShare2Social);
    DataAnalysisMgr::S().AF_PushShare("unknown");
}

void SocialMgr::ShareImage(std::string_view title, std::string_view file)
{
    constexpr float SECONDS = 5;
    m_Adapter->ShareImage(title, file);
    Timer::S().Post2Really({this, [] { Send(Events::OnShareImageFinish); }}, SECONDS);
    DataAnalysisMgr::S().AF_PushShare("unknown");
}

int SocialMgr::GetShareTime() { return Settings::Int(SHARE_TIME_RECORD_KEY); }

std::optional<std::string> SocialMgr::GetRandomLanguageConfig(const std::string& prefix)
{
    for (const std::string& base : {prefix + I18Mgr::S().langugePrefix(), prefix})
        if (const TDSocialAdapter* const count = TDSocialAdapterTable::Find(base + "_Count")) {
            const int drawn = RandomHelper::Range(0, Helper::String2Int(count->param1));
            if (const TDSocialAdapter* const text = TDSocialAdapterTable::Find(Format("{0}_{1}", base, drawn)))
                return text->param1;
            Log::e("Invalid Count Config For RandomLanguageConfig:{0}", prefix);
            return std::nullopt;
        }
    Log::e("Not Find RandomLanguageConfig:{0}", prefix);
    return std::nullopt;
}
} // namespace game
