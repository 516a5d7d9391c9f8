#pragma once
#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// Stands in for an analytics service.
class AnalyticsLog : public DataAnalysisAdapter {
public:
    AnalyticsLog();
    int GetPlatformEnum() const override { return DAPE::ThinkingData; }
    void CustomEventDic(std::string_view event, const EventMap& parameters) override;
    void SetUserProp(std::string_view name, const Value& value) override;
    void AddUserProp(std::string_view name, const Value& value) override;
    void BeginTrackTimeEvent(std::string_view event) override;
private:
    std::map<std::string, double, std::less<>> m_begins; // of timed events
};
} // namespace game
