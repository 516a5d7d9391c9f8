#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "framework/core/Singleton.h"
#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// How often opening and closing a panel is reported: once per session, once ever, each time, or both once per session
// and each time.
enum class PanelEventLogType { None, Single, LifeCircleSingle, Repeat, Mix };

// All of the game's analytics reports go through this class. Each call reaches the services in its mask (DAPE). The
// settings count how often an event was sent, regardless of the services.
//     DataAnalysisMgr::S().ResetEventMap().AddEventParam("id", 7).CustomEventDic("p_upgrade", DAPE::ThinkingData);
class DataAnalysisMgr : public TSingleton<DataAnalysisMgr> {
public:
    void InitSupplement(); // creates the adapters of the configuration; until then, events are only counted
    bool isAdapterInited() const { return m_IsAdapterInited; }

    // One event at a time: reset, add each key once, send.
    DataAnalysisMgr& ResetEventMap();
    DataAnalysisMgr& AddEventParam(std::string_view key, const Value& value);
    void CustomEventDic(std::string_view event, int services);

    void CustomEvent(std::string_view event, int services, const Value& label = {});
    void CustomValueEvent(std::string_view event, int services, float value, std::string_view label = "");
    void Pay(int services, double dollars, double goods);
    void SetUserLevel(int level, int services);
    void LevelBegin(int level, int services); // of anything that the player can win or lose
    void LevelComplate(int level, int services);
    void LevelFailed(int level, int services, std::string_view reason = "");
    void SetUserProp(std::string_view name, int services, const Value& value);
    void AddUserProp(std::string_view name, int services, const Value& value);
    void BeginTrackTimeEvent(std::string_view event, int services);
    static int GetEventSendTimes(std::string_view event); // so far, in all sessions

    // For services that time or assemble events themselves.
    void CustomEventDuration(std::string_view event, int services, std::int64_t duration);
    void CustomEventMapValue(std::string_view key, int services, std::string_view value);
    void CustomEventMapSend(std::string_view event, int services);

    // Events that aren't sent every time, or not always under the same name.
    void CustomAutoSuffixEvent(std::string_view event, int services, int maxTimes, const Value& label = {}); // "x_0" …
    void CustomAutoSuffixEventDic(std::string_view event, int services, int maxTimes);
    void CustomEventSingleton(std::string_view event, int services, std::string_view label = "");    // once per session
    void CustomEventLifeCircleSingle(std::string_view event, int services, const Value& label = {}); // once ever
    void CustomEventDicLifeCircleSingle(std::string_view event, int services);
    // With the days since the installation, which stop counting at mostDays.
    void CustomEventWithDate(std::string_view event, int services, std::string_view label = "", int mostDays = 30);
    void CustomEventDailySingle(std::string_view event, int services, std::string_view label = "", int mostDays = 30);

    void PushStartApp();
    void PushGuideEvt(int guide, int services, bool isFinished);
    void PushSoundStateChange(bool hasMusic, bool hasSound);
    void PushOpenPanel(std::string_view panel, int services);
    void PushButtonClick(std::string_view panel, int services, std::string_view button);
    void PushSignInEvt(int day, int services); // the player takes a daily gift
    void PushBindSocial(std::string_view platform, int services);
    void PushShowADBanner(int services);
    void AF_PushShare(std::string_view platform);
    void AF_PushShowAd(std::string_view adType, int services);
    void AF_PushClickAd(int services, std::string_view adType);
    void AF_PushGuide(int services, int lesson, bool isFinished);
    void LogPanelOpen(std::string_view panel, int services, PanelEventLogType how);
    void LogPanelClose(std::string_view panel, int services, PanelEventLogType how);
    void CheckRetention(); // reports once a day how many days ago the game was installed
private:
    void AddAdapter(const struct SDKAdapterConfig& config);
    void PushFirstOpen();
    void LogPanel(const std::string& event, int services, PanelEventLogType how);
    template <class Call> void ForEach(int services, Call&& call);
    void NotifyAll(void (DataAnalysisAdapter::*notify)());

    std::vector<std::unique_ptr<DataAnalysisAdapter>> m_Adapters;
    EventMap m_EvtParamDict;
    std::set<std::string> m_SingleEventMap; // already sent in this session
    bool m_IsAdapterInited = false;
};
} // namespace game
