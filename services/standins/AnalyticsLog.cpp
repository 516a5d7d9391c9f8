#include "services/standins/AnalyticsLog.h"

#include "services/standins/ReportLog.h"

namespace game {
AnalyticsLog::AnalyticsLog() { ReportLog::Write("event", "s_thinkingdata_init"); }

void AnalyticsLog::CustomEventDic(std::string_view event, const EventMap& parameters)
{
    EventMap values = parameters;
    if (const auto begin = m_begins.find(event); begin != m_begins.end()) {
        values.emplace("duration", Clock::real() - begin->second);
        m_begins.erase(begin);
    }
    ReportLog::Write("event", event, values);
}

void AnalyticsLog::SetUserProp(std::string_view name, const Value& value)
{
    ReportLog::Write("user", name, {{"is", value}});
}

void AnalyticsLog::AddUserProp(std::string_view name, const Value& value)
{
    ReportLog::Write("user", name, {{"plus", value}});
}

void AnalyticsLog::BeginTrackTimeEvent(std::string_view event)
{
    m_begins.insert_or_assign(std::string(event), Clock::real());
}
} // namespace game
