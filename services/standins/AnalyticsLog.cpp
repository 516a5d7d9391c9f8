#include "services/standins/AnalyticsLog.h"

#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "framework/core/AppConfig.h"

namespace game {
using engine::Files, nlohmann::json;

static std::string FilePath() { return Files::dataFolder() + "/analytics.log"; }

static json ToJson(const Value& value)
{
    return std::visit(
        [&value]<class T>(const T& kept) -> json {
            if constexpr (std::is_arithmetic_v<T>)
                return kept;
            return value.Shown();
        },
        value.kind());
}

AnalyticsLog::AnalyticsLog()
{
    constexpr std::size_t MOST = 1 << 20;
    if (AppConfig::S().m_AppMode != APP_MODE::ReleaseMode && Files::Write(FilePath(), ""))
        m_room = MOST;
    CustomEventDic("s_thinkingdata_init", {});
}

void AnalyticsLog::CustomEventDic(std::string_view event, const EventMap& parameters)
{
    EventMap values = parameters;
    if (const auto begin = m_begins.find(event); begin != m_begins.end()) {
        values.emplace("duration", Clock::real() - begin->second);
        m_begins.erase(begin);
    }
    Write("event", event, values);
}

void AnalyticsLog::SetUserProp(std::string_view name, const Value& value) { Write("user", name, {{"is", value}}); }

void AnalyticsLog::AddUserProp(std::string_view name, const Value& value) { Write("user", name, {{"plus", value}}); }

void AnalyticsLog::BeginTrackTimeEvent(std::string_view event)
{
    m_begins.insert_or_assign(std::string(event), Clock::real());
}

void AnalyticsLog::Write(std::string_view kind, std::string_view name, const EventMap& values)
{
    if (m_room == 0)
        return;
    json line{{"time", Clock::now().text()}, {kind, name}};
    for (const auto& [key, value] : values)
        line["with"][key] = ToJson(value);
    const std::string text = line.dump(-1, ' ', false, json::error_handler_t::replace) + "\n";
    m_room = text.size() <= m_room && Files::Append(FilePath(), text) ? m_room - text.size() : 0;
}
} // namespace game
