#pragma once
#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// Stands in for an analytics service. Nothing leaves the machine: debug builds write analytics.log beside the saves, one
// JSON line a report, anew in each session.
class AnalyticsLog : public DataAnalysisAdapter {
public:
    AnalyticsLog();
    int GetPlatformEnum() const override { return DAPE::ThinkingData; }
    void CustomEventDic(std::string_view event, const EventMap& parameters) override;
    void SetUserProp(std::string_view name, const Value& value) override;
    void AddUserProp(std::string_view name, const Value& value) override;
    void BeginTrackTimeEvent(std::string_view event) override;
private:
    void Write(std::string_view kind, std::string_view name, const EventMap& values);

    std::map<std::string, double, std::less<>> m_begins; // of timed events
    std::size_t m_room = 0;                              // bytes that may still be written
};
} // namespace game
