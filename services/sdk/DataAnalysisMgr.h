#pragma once
#include <memory>
#include <vector>

#include "framework/core/Singleton.h"
#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// The one road by which the game reports what is played. Each call reaches the services that its mask (DAPE) names; how
// often an event was sent is counted in the settings, whoever got it.
//     DataAnalysisMgr::S().ResetEventMap().AddEventParam("id", 7).CustomEventDic("p_upgrade", DAPE::ThinkingData);
class DataAnalysisMgr : public TSingleton<DataAnalysisMgr> {
public:
    void InitSupplement(); // makes the adapters that the configuration names; until then events are only counted
    bool isAdapterInited() const { return m_IsAdapterInited; }

    // One event at a time: reset, add each key once, send.
    DataAnalysisMgr& ResetEventMap();
    DataAnalysisMgr& AddEventParam(std::string_view key, const Value& value);
    void CustomEventDic(std::string_view event, int services);

    void CustomEvent(std::string_view event, int services, const Value& label = {});
    void SetUserProp(std::string_view name, int services, const Value& value);
    void AddUserProp(std::string_view name, int services, const Value& value);
    void BeginTrackTimeEvent(std::string_view event, int services);
    static int GetEventSendTimes(std::string_view event); // so far, in all sessions

    void PushStartApp();
    void PushGuideEvt(int guide, int services, bool isFinished);
    void PushSoundStateChange(bool hasMusic, bool hasSound);
    void PushOpenPanel(std::string_view panel, int services);
    void CheckRetention(); // tells once a day how many days ago the game was installed
private:
    void Send(std::string_view event, int services, const EventMap& parameters);
    void PushFirstOpen();
    template <class Call> void ForEach(int services, Call&& call);

    std::vector<std::unique_ptr<DataAnalysisAdapter>> m_Adapters;
    EventMap m_EvtParamDict;
    bool m_IsAdapterInited = false;
};
} // namespace game
