#pragma once
#include <array>
#include <exception>
#include <span>
#include <string_view>

#include "engine/base/Format.h"

namespace game {
// A message is written when the configured level is at least its own.
enum class LogLevel { None, Exception, Error, Warning, Normal, Max };

// Usable from any thread. Text without values, or with a broken format, is written unchanged: logging never fails.
struct Log {
    template <class... A> static void i(std::string_view text, const A&... values)
    {
        Write(LogLevel::Normal, text, values...);
    }
    template <class... A> static void w(std::string_view text, const A&... values)
    {
        Write(LogLevel::Warning, text, values...);
    }
    template <class... A> static void e(std::string_view text, const A&... values)
    {
        Write(LogLevel::Error, text, values...);
    }
    static void e(const std::exception& error);
    static void SetLevel(LogLevel level);
private:
    template <class... A> static void Write(LogLevel level, std::string_view text, const A&... values)
    {
        const std::array<engine::FormatArg, sizeof...(A)> list{engine::FormatArg(values)...};
        WriteWith(level, text, list);
    }
    static void WriteWith(LogLevel level, std::string_view text, std::span<const engine::FormatArg> values);
};
} // namespace game
