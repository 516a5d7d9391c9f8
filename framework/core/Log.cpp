/*
 * Drops messages above the configured level and hands the rest to the engine's log. The level is
 * atomic because one thread may log while another changes it.
 */
#include "framework/core/Log.h"

#include <atomic>

#include "engine/base/Log.h"
#include "engine/base/Stack.h"

namespace game {
static std::atomic<LogLevel> s_level = LogLevel::Normal;

void Log::SetLevel(LogLevel level)
{
    s_level = level;
    engine::SetCaughtLogged(level >= LogLevel::Exception);
}

void Log::e(const std::exception& error)
{
    // The cast gives the address of the complete exception object, whatever base `error` refers
    // to, and the stack is looked up by it.
    if (s_level.load() >= LogLevel::Exception)
        engine::WriteLog(engine::LogKind::Exception, error.what(),
                         engine::StackOfException(dynamic_cast<const void*>(&error)));
}

void Log::WriteWith(LogLevel level, std::string_view text, std::span<const engine::FormatArg> values)
{
    if (s_level.load() < level)
        return;
    const engine::LogKind kind = level == LogLevel::Error     ? engine::LogKind::Error
                                 : level == LogLevel::Warning ? engine::LogKind::Warning
                                                              : engine::LogKind::Info;
    // Text without values skips formatting, so braces in it stay as they are.
    if (values.empty())
        return engine::WriteLog(kind, text);
    try {
        engine::WriteLog(kind, engine::FormatWith(text, values));
    } catch (const engine::FormatError&) {
        engine::WriteLog(kind, text);
    }
}
} // namespace game
