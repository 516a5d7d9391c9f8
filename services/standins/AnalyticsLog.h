#pragma once
#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// Stands in for an analytics service.
class AnalyticsLog : public DataAnalysisAdapter {
public:
    int GetPlatformEnum() const override { return DAPE::ThinkingData; }
    void CustomEventDic(std::string_view event, const EventMap& parameters) override;
    void LevelBegin(int level) override { CustomEvent("s_level_begin", level); }
    void LevelComplate(int level) override { CustomEvent("s_level_complate", level); }
    void LevelFailed(int level, std::string_view) override { CustomEvent("s_level_failed", level); }
    void SetUserProp(std::string_view name, const Value& value) override;
    void AddUserProp(std::string_view name, const Value& value) override;
    void BeginTrackTimeEvent(std::string_view event) override;
protected:
    bool DoAdapterInit(const SDKAdapterConfig& config) override;
private:
    void OnSDKConfSuccFetched();

    std::map<std::string, double, std::less<>> m_begins; // when timed events began
    EventMap m_always;                                   // added to every event
};
} // namespace game
