#pragma once
#include <cstdint>
#include <string>

namespace game {
// Formats durations like a clock.
struct DateFormatHelper {
    static std::string FormatTime(int seconds, bool showHour = false); // "01:05", "25:00:00"
    static std::string FormatMaxUnitTimeOutTwo(std::int64_t seconds);  // days:hours, hours:minutes or minutes:seconds
};
} // namespace game
