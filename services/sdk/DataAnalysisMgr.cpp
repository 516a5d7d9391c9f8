#include "services/sdk/DataAnalysisMgr.h"

#include <algorithm>

#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Log.h"
#include "framework/core/ShowFps.h"
#include "framework/core/Timer.h"
#include "services/sdk/DeviceInfo.h"
#include "services/sdk/SDKConfig.h"

namespace game {
using engine::Device, engine::Settings;

static int CountUp(std::string_view key)
{
    const int count = Settings::Int(key) + 1;
    Settings::Set(key, count);
    return count;
}

// Days since the first start of the game. An unreadable date counts as today.
static int InstallDays()
{
    constexpr std::string_view KEY_APP_INSTALL_TIME = "key_install1027", FIRST_TIME = "game_first_install_time_9999";
    const DateTime today = Clock::now().date(), installed = DateTime::Parse(Settings::Text(KEY_APP_INSTALL_TIME));
    if (!installed) {
        Settings::Set(KEY_APP_INSTALL_TIME, today.text());
        Settings::Set(FIRST_TIME, Clock::now().text()); // to the second
    }
    return installed ? today.days() - installed.days() : 0;
}

void DataAnalysisMgr::AddAdapter(const SDKAdapterConfig& config)
{
    if (!config.isEnable)
        return;
    auto adapter = engine::Classes<DataAnalysisAdapter>::Create(config.adapterClassName);
    if (!adapter)
        return Log::w("Not Support DataAnalysis:{0}", config.adapterClassName);
    if (!adapter->InitWithConfig(config))
        return Log::w("Failed Register DataAnalysisAdapter:{0}", config.adapterClassName);
    Log::i("Success Register DataAnalysisAdapter:{0}", config.adapterClassName);
    m_Adapters.push_back(std::move(adapter));
}

void DataAnalysisMgr::InitSupplement()
{
    constexpr float FIRST_OPEN = 15, RETENTION = 5; // seconds
    Log::i("Init[DataAnalysisMgr]：{0}", ShowFps::S().fps());
    m_IsAdapterInited = true;
    InstallDays(); // stores the date of the first start
    Timer::S().Post2Really({this, &DataAnalysisMgr::CheckRetention}, RETENTION);
    const DataAnalysisConfig& config = SDKConfig::S().dataAnalysisConfig;
    if (!config.isEnable)
        return Log::w("DataAnalysis System Is Not Enable.");
    for (const SDKAdapterConfig* const service : config.services())
        AddAdapter(*service);
    Timer::S().Post2Really({this, &DataAnalysisMgr::PushFirstOpen}, FIRST_OPEN);
    Listen(Events::OnApplicationFocusChange, this, [this] { NotifyAll(&DataAnalysisAdapter::OnApplicationFocus); });
    Listen(Events::OnApplicationQuit, this, [this] { NotifyAll(&DataAnalysisAdapter::OnApplicationQuit); });
}

void DataAnalysisMgr::NotifyAll(void (DataAnalysisAdapter::*notify)())
{
    for (const auto& adapter : m_Adapters)
        Guard(engine::ClassName(*adapter), [&] { (*adapter.*notify)(); });
}

DataAnalysisMgr& DataAnalysisMgr::ResetEventMap()
{
    m_EvtParamDict.clear();
    return *this;
}

DataAnalysisMgr& DataAnalysisMgr::AddEventParam(std::string_view key, const Value& value)
{
    if (!m_EvtParamDict.emplace(key, value).second)
        Log::e("The event already has \"{0}\": call ResetEventMap first", key);
    return *this;
}

template <class Call> void DataAnalysisMgr::ForEach(int services, Call&& call)
{
    for (const auto& adapter : m_Adapters)
        if (adapter->GetPlatformEnum() & services)
            Guard(engine::ClassName(*adapter), [&] { call(*adapter); });
}

int DataAnalysisMgr::GetEventSendTimes(std::string_view event) { return Settings::Int(event); }

void DataAnalysisMgr::CustomEventDic(std::string_view event, int services)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.CustomEventDic(event, m_EvtParamDict); });
    CountUp(event);
}

void DataAnalysisMgr::CustomEvent(std::string_view event, int services, const Value& label)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.CustomEvent(event, label); });
    CountUp(event);
}

void DataAnalysisMgr::CustomValueEvent(std::string_view event, int services, float value, std::string_view label)
{
    ForEach(services,
            [&](DataAnalysisAdapter& adapter) { adapter.CustomValueEvent(event, value, label, m_EvtParamDict); });
    CountUp(event);
}

void DataAnalysisMgr::Pay(int services, double dollars, double goods)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.Pay(dollars, goods); });
}

void DataAnalysisMgr::LevelBegin(int level, int services)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.LevelBegin(level); });
}

void DataAnalysisMgr::LevelComplate(int level, int services)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.LevelComplate(level); });
}

void DataAnalysisMgr::LevelFailed(int level, int services, std::string_view reason)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.LevelFailed(level, reason); });
}

void DataAnalysisMgr::SetUserLevel(int level, int services)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.SetUserLevel(level); });
}

void DataAnalysisMgr::CustomEventDuration(std::string_view event, int services, std::int64_t duration)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.CustomEventDuration(event, duration); });
}

void DataAnalysisMgr::CustomEventMapValue(std::string_view key, int services, std::string_view value)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.CustomEventMapValue(key, value); });
}

void DataAnalysisMgr::CustomEventMapSend(std::string_view event, int services)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.CustomEventMapSend(event); });
}

// The first few reports of an event are numbered.
static std::string SuffixedName(std::string_view event, int maxTimes)
{
    const int times = DataAnalysisMgr::GetEventSendTimes(event);
    return times <= maxTimes ? Format("{0}_{1}", event, times) : std::string(event);
}

void DataAnalysisMgr::CustomAutoSuffixEvent(std::string_view event, int services, int maxTimes, const Value& label)
{
    const std::string name = SuffixedName(event, maxTimes);
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.CustomEvent(name, label); });
    CountUp(event);
}

void DataAnalysisMgr::CustomAutoSuffixEventDic(std::string_view event, int services, int maxTimes)
{
    const std::string name = SuffixedName(event, maxTimes);
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.CustomEventDic(name, m_EvtParamDict); });
    CountUp(event);
}

void DataAnalysisMgr::CustomEventSingleton(std::string_view event, int services, std::string_view label)
{
    if (m_SingleEventMap.insert(std::string(event).append(label)).second)
        CustomEvent(event, services, label.empty() ? Value() : label);
}

void DataAnalysisMgr::CustomEventLifeCircleSingle(std::string_view event, int services, const Value& label)
{
    if (GetEventSendTimes(event) == 0)
        CustomEvent(event, services, label);
}

void DataAnalysisMgr::CustomEventDicLifeCircleSingle(std::string_view event, int services)
{
    if (GetEventSendTimes(event) == 0)
        CustomEventDic(event, services);
}

void DataAnalysisMgr::CustomEventWithDate(std::string_view event, int services, std::string_view label, int mostDays)
{
    const int days = std::min(InstallDays(), mostDays);
    CustomEvent(event, services, label.empty() ? std::to_string(days) : Format("{0}_{1}", label, days));
}

void DataAnalysisMgr::CustomEventDailySingle(std::string_view event, int services, std::string_view label, int mostDays)
{
    const std::string key = std::string("daily_") + std::string(event).append(label); // the event's name is its counter
    const int today = InstallDays();
    if (Settings::Int(key, -1) == today)
        return;
    Settings::Set(key, today);
    CustomEventWithDate(event, services, label, mostDays);
}

void DataAnalysisMgr::SetUserProp(std::string_view name, int services, const Value& value)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.SetUserProp(name, value); });
}

void DataAnalysisMgr::AddUserProp(std::string_view name, int services, const Value& value)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.AddUserProp(name, value); });
}

void DataAnalysisMgr::BeginTrackTimeEvent(std::string_view event, int services)
{
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.BeginTrackTimeEvent(event); });
}

void DataAnalysisMgr::PushFirstOpen()
{
    constexpr std::string_view FIRST_OPEN = "s_first_open";
    if (GetEventSendTimes(FIRST_OPEN) > 0)
        return;
    SetUserProp("prop_install_version", DAPE::ThinkingData, Device::APP_VERSION);
    SetUserProp("prop_install_date", DAPE::ThinkingData, Clock::now().text());
    ResetEventMap().AddEventParam("install_version", Device::APP_VERSION).AddEventParam("fps", ShowFps::S().fps());
    CustomEventDic(FIRST_OPEN, DAPE::ALL);
}

void DataAnalysisMgr::PushStartApp()
{
    constexpr std::string_view TOTAL = "totalstartappcount", TODAY = "dailystartappcount", DAY = "lastsaveevtdate";
    if (const int today = Clock::now().dayOfYear(); Settings::Int(DAY) != today) {
        Settings::Set(DAY, today);
        Settings::Set(TODAY, 0);
    }
    ResetEventMap().AddEventParam("total_count", CountUp(TOTAL)).AddEventParam("daily_count", CountUp(TODAY));
    AddEventParam("fps", ShowFps::S().fps()).AddEventParam("opengl", DeviceInfo::GetOpenGL());
    CustomEventDic("s_startapp", DAPE::ThinkingData);
}

void DataAnalysisMgr::PushGuideEvt(int guide, int services, bool isFinished)
{
    ResetEventMap().AddEventParam("id", guide).AddEventParam("status", isFinished ? "finish" : "start");
    AddEventParam("fps", ShowFps::S().fps()).CustomEventDic("s_guide", services);
}

void DataAnalysisMgr::PushSoundStateChange(bool hasMusic, bool hasSound)
{
    ResetEventMap().AddEventParam("music_state", hasMusic).AddEventParam("sound_state", hasSound);
    CustomEventDic("s_sound_state", DAPE::ThinkingData);
}

void DataAnalysisMgr::PushOpenPanel(std::string_view panel, int services)
{
    ResetEventMap().AddEventParam("panel_name", panel).CustomEventDic("s_panel_open", services);
}

void DataAnalysisMgr::PushButtonClick(std::string_view panel, int services, std::string_view button)
{
    ResetEventMap().AddEventParam("panel_name", panel).AddEventParam("button_name", button);
    CustomEventDic("s_panel_button", services);
}

void DataAnalysisMgr::AF_PushShare(std::string_view platform)
{
    ResetEventMap().AddEventParam("platform", platform);
    AddEventParam("af_description", "share to " + std::string(platform)).CustomEventDic("af_share", DAPE::ALL);
}

void DataAnalysisMgr::PushSignInEvt(int day, int services)
{
    ResetEventMap().AddEventParam("id", day).CustomEventDic("s_sign_in", services);
}

void DataAnalysisMgr::PushBindSocial(std::string_view platform, int services)
{
    ResetEventMap().AddEventParam("platform", platform).CustomEventDic("s_social_bind", services);
}

void DataAnalysisMgr::PushShowADBanner(int services) { CustomEvent("s_banner_show", services); }

void DataAnalysisMgr::AF_PushShowAd(std::string_view adType, int services)
{
    ResetEventMap().AddEventParam("af_adrev_ad_type", adType).CustomEventDic("af_ad_view", services);
}

void DataAnalysisMgr::AF_PushClickAd(int services, std::string_view adType)
{
    ResetEventMap().AddEventParam("af_adrev_ad_type", adType).CustomEventDic("af_ad_click", services);
}

void DataAnalysisMgr::AF_PushGuide(int services, int lesson, bool isFinished)
{
    ResetEventMap().AddEventParam("af_content_id", lesson).AddEventParam("af_success", isFinished);
    CustomEventDic("af_tutorial_completion", services);
}

void DataAnalysisMgr::LogPanelOpen(std::string_view panel, int services, PanelEventLogType how)
{
    PushOpenPanel(panel, services);
    LogPanel(Format("{0}_open", panel), services, how);
}

void DataAnalysisMgr::LogPanelClose(std::string_view panel, int services, PanelEventLogType how)
{
    LogPanel(Format("{0}_close", panel), services, how);
}

void DataAnalysisMgr::LogPanel(const std::string& event, int services, PanelEventLogType how)
{
    using enum PanelEventLogType;
    if (how == Single || how == Mix)
        CustomEventSingleton("SinglePanelEvent", services, event);
    if (how == Repeat || how == Mix)
        CustomEvent("PanelEvent", services, event);
    if (how == LifeCircleSingle)
        CustomEventLifeCircleSingle(event, services);
}

void DataAnalysisMgr::CheckRetention()
{
    constexpr std::string_view INSTALLED = "game_first_install_timestamp_2021"; // UTC, milliseconds since 1970
    const DateTime epoch = DateTime::Of(1970, 1, 1), today = Clock::utcNow();
    if (Settings::Long(INSTALLED) == 0)
        Settings::Set(INSTALLED, std::int64_t((today - epoch) * 1000));
    const int day = today.days() - (epoch + double(Settings::Long(INSTALLED)) / 1000).days();
    Log::i("FPS:{0}", ShowFps::S().fps());
    const std::string sent = Format("retention_day_{0}", day);
    if (day < 0 || Settings::Int(sent) != 0)
        return;
    Settings::Set(sent, 1);
    ResetEventMap().AddEventParam("retention_day", day).CustomEventDic("s_retention_day", DAPE::ThinkingData);
    if (day <= 3)
        CustomEventDic("s_" + sent, DAPE::Appsflyer);
}
} // namespace game
