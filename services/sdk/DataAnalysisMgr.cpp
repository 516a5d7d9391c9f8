#include "services/sdk/DataAnalysisMgr.h"

#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "framework/core/Log.h"
#include "framework/core/ShowFps.h"
#include "framework/core/Timer.h"
#include "services/sdk/SDKConfig.h"

namespace game {
using engine::Device, engine::Settings;

static int CountUp(std::string_view key)
{
    const int count = Settings::Int(key) + 1;
    Settings::Set(key, count);
    return count;
}

static std::unique_ptr<DataAnalysisAdapter> MakeAdapter(const SDKAdapterConfig& config)
{
    auto adapter = config.isEnable ? engine::Classes<DataAnalysisAdapter>::Create(config.adapterClassName) : nullptr;
    if (adapter)
        Log::i("Success Register DataAnalysisAdapter:{0}", config.adapterClassName);
    return adapter;
}

void DataAnalysisMgr::InitSupplement()
{
    constexpr float FIRST_OPEN = 15, RETENTION = 5; // seconds
    m_IsAdapterInited = true;
    Timer::S().Post2Really({this, &DataAnalysisMgr::CheckRetention}, RETENTION);
    const DataAnalysisConfig& config = SDKConfig::S().dataAnalysisConfig;
    if (!config.isEnable)
        return Log::w("DataAnalysis System Is Not Enable.");
    if (auto adapter = MakeAdapter(config.thinkingDataAnalysisConfig))
        m_Adapters.push_back(std::move(adapter));
    Timer::S().Post2Really({this, &DataAnalysisMgr::PushFirstOpen}, FIRST_OPEN);
}

DataAnalysisMgr& DataAnalysisMgr::ResetEventMap()
{
    m_EvtParamDict.clear();
    return *this;
}

DataAnalysisMgr& DataAnalysisMgr::AddEventParam(std::string_view key, const Value& value)
{
    if (!m_EvtParamDict.emplace(key, value).second)
        Log::e("The event has \"{0}\" already: reset its parameters first", key);
    return *this;
}

void DataAnalysisMgr::CustomEventDic(std::string_view event, int services) { Send(event, services, m_EvtParamDict); }

void DataAnalysisMgr::CustomEvent(std::string_view event, int services, const Value& label)
{
    Send(event, services, label ? EventMap{{"description", label}} : EventMap());
}

int DataAnalysisMgr::GetEventSendTimes(std::string_view event) { return Settings::Int(event); }

template <class Call> void DataAnalysisMgr::ForEach(int services, Call&& call)
{
    for (const auto& adapter : m_Adapters)
        if (adapter->GetPlatformEnum() & services)
            Guard(engine::ClassName(*adapter), [&] { call(*adapter); });
}

void DataAnalysisMgr::Send(std::string_view event, int services, const EventMap& parameters)
{
    EventMap sent = parameters;
    sent.emplace("s_event_times", GetEventSendTimes(event));
    ForEach(services, [&](DataAnalysisAdapter& adapter) { adapter.CustomEventDic(event, sent); });
    CountUp(event);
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
    constexpr std::string_view OPENGL_ES = "30000"; // what drawing asks for: 3.0
    if (const int today = Clock::now().dayOfYear(); Settings::Int(DAY) != today) {
        Settings::Set(DAY, today);
        Settings::Set(TODAY, 0);
    }
    ResetEventMap().AddEventParam("total_count", CountUp(TOTAL)).AddEventParam("daily_count", CountUp(TODAY));
    AddEventParam("fps", ShowFps::S().fps()).AddEventParam("opengl", OPENGL_ES);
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

void DataAnalysisMgr::CheckRetention()
{
    constexpr std::string_view INSTALLED = "game_first_install_timestamp_2021"; // UTC, milliseconds since 1970
    const DateTime epoch = DateTime::Of(1970, 1, 1), today = Clock::utcNow();
    if (Settings::Long(INSTALLED) == 0)
        Settings::Set(INSTALLED, std::int64_t((today - epoch) * 1000));
    const int day = today.days() - (epoch + double(Settings::Long(INSTALLED)) / 1000).days();
    const std::string sent = Format("retention_day_{0}", day);
    if (day < 0 || Settings::Int(sent) != 0)
        return;
    Settings::Set(sent, 1);
    ResetEventMap().AddEventParam("retention_day", day).CustomEventDic("s_retention_day", DAPE::ThinkingData);
    if (day <= 3)
        CustomEventDic("s_" + sent, DAPE::Appsflyer);
}
} // namespace game
