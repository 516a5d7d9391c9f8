/*
 * Helpers for time stamps, elapsed time, day changes and vibration, built on the engine's clock
 * and settings. Elapsed times are measured against local time, so a UTC stamp would be off by the
 * time zone.
 */
#include "framework/core/CustomExtensions.h"

#include <limits>

#include "engine/base/Numbers.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "framework/Engine.h"

namespace game {
static std::int64_t MillisOf(DateTime moment)
{
    return (moment.ticks() - DateTime::Of(1970, 1, 1).ticks()) / (DateTime::TICKS_PER_SECOND / 1000);
}

std::string CustomExtensions::GetTimeStamp() { return std::to_string(MillisOf(Clock::now())); }
std::string CustomExtensions::GetTimeStampUni() { return std::to_string(MillisOf(Clock::utcNow())); }

std::int64_t CustomExtensions::GetSecFromTimestamps(std::string_view stamp)
{
    const auto millis = engine::ParseLong(stamp);
    // Whole seconds, cut towards zero: a stamp 2500 ms old gives 2, and one that lies ahead gives
    // a negative number.
    return millis ? (MillisOf(Clock::now()) - *millis) / 1000 : 0;
}

void CustomExtensions::DoBuzz(int milliseconds)
{
    // A setting that was never stored counts as 1, so vibration is on by default.
    if (engine::Device::vibrate && engine::Settings::Int(EngineDefine::BUZZ_STATE, 1) > 0)
        engine::Device::vibrate(milliseconds);
}

int TimeHelper::PassSecond(std::string_view ticks)
{
    const auto moment = engine::ParseLong(ticks);
    return moment ? engine::ToInt(Clock::now() - DateTime(*moment)) : std::numeric_limits<int>::max();
}

int CustomExtensions::CheckIsNewDay(std::string_view key)
{
    const DateTime today = Clock::now().date();
    const std::string stored = engine::Settings::Text(key);
    const DateTime last = DateTime::Parse(stored);
    const int days = last ? today.days() - last.days() : stored.empty() ? 999999 : -1;
    // With the 10th stored, a call on the 12th returns 2 and stores the 12th. A call on the 9th
    // returns -1 but keeps the 10th, so turning the clock back and forth doesn't yield another new
    // day.
    if (days > 0 || !last)
        engine::Settings::Set(key, today.text());
    return days;
}
} // namespace game
