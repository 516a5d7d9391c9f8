#pragma once
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Numbers.h"
#include "framework/Engine.h"

// Times as texts and numbers, in addition to CustomExtensions. Stamps are milliseconds since 1970 and aren't converted:
// they are in local time, or in UTC where the name says Uni.
namespace game {
struct TimeStamps {
    static std::int64_t CurrentTimeMillis() { return CurrentTimeMillis(Clock::utcNow().ticks()); }
    static std::int64_t CurrentTimeMillis(std::int64_t ticks) { return (ticks - since().ticks()) / 10'000; }
    static std::string GetTimeStampSec() { return Seconds(Clock::now()); }
    static std::string GetTimeStampUniSec() { return Seconds(Clock::utcNow()); }
    static std::string GetTimeStamp(DateTime moment) { return std::to_string(CurrentTimeMillis(moment.ticks())); }
    static DateTime GetTimeFromTimestamp(std::string_view stamp) // empty if unreadable
    {
        const auto millis = engine::ParseLong(stamp);
        return millis ? DateTime(since().ticks() + *millis * 10'000) : DateTime();
    }
    static std::int64_t GetSecToTimestamps(std::string_view stamp) // seconds from now; 0 if unreadable
    {
        const DateTime moment = GetTimeFromTimestamp(stamp);
        return moment ? std::int64_t(moment - Clock::now()) : 0;
    }
    static std::string GetTimeStampAfterSec(std::string_view stamp, int seconds)
    {
        return GetTimeStamp(GetTimeFromTimestamp(stamp) + double(seconds));
    }

    static DateTime TicksToDateTime(std::string_view ticks) { return DateTime(engine::ParseLong(ticks).value_or(0)); }
    static double GetSurplusTime(DateTime moment) { return moment - Clock::now(); } // seconds until then
    static double GetPastTime(DateTime moment) { return Clock::now() - moment; }
    static bool IsToday(DateTime moment) { return moment.days() == Clock::now().days(); }
    static bool IsYesterday(DateTime moment) { return moment.days() == Clock::now().days() - 1; }
private:
    static DateTime since() { return DateTime::Of(1970, 1, 1); }
    static std::string Seconds(DateTime moment)
    {
        return std::to_string(std::llround(double(CurrentTimeMillis(moment.ticks())) / 1000));
    }
};
} // namespace game
