#include "services/standins/ReportLog.h"

#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "framework/core/AppConfig.h"

namespace game {
using engine::Files, nlohmann::json;

static json ToJson(const Value& value)
{
    return std::visit(
        [&value]<class T>(const T& kept) -> json {
            if constexpr (std::is_arithmetic_v<T>)
                return kept;
            return value.AsText();
        },
        value.kind());
}

void ReportLog::Write(std::string_view kind, std::string_view name, const EventMap& values)
{
    constexpr std::size_t MAXIMUM = 1 << 20; // bytes per session
    static const std::string path = Files::dataFolder() + "/analytics.log";
    static std::size_t room = AppConfig::S().m_AppMode != APP_MODE::ReleaseMode && Files::Write(path, "") ? MAXIMUM : 0;
    if (room == 0)
        return;
    json line{{"time", Clock::now().text()}, {kind, name}};
    for (const auto& [key, value] : values)
        line["with"][key] = ToJson(value);
    const std::string text = line.dump(-1, ' ', false, json::error_handler_t::replace) + "\n";
    room = text.size() <= room && Files::Append(path, text) ? room - text.size() : 0;
}
} // namespace game
