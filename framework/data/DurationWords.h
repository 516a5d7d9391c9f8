#pragma once
#include <cstdint>
#include <string>

namespace game {
// Durations and days in the player's language, such as "2d 5h".
struct DurationWords {
    static std::string FormatMaxUnitDayOutOne(std::int64_t seconds); // the largest unit
    static std::string FormatMaxUnitDayOutTwo(std::int64_t seconds); // the two largest ones, even if the second is 0
    static std::string FormatRemainTime(std::int64_t seconds);       // from the largest unit down to seconds
    // "1D1H"; a second unit of 0 is omitted.
    static std::string FormatSecOutTwoEx(std::int64_t seconds, bool isShort, bool isLower);

    static std::string FormatColorMaxUnitDayOutTwo(std::int64_t seconds);   // with green numbers
    static std::string FormatColorMaxUnitDayOutTwoEx(std::int64_t seconds); // all of it green

    static std::string FormatCaseDayNum(int number); // "three"; above ten, the words of the digits
    static std::string FormatDateDayNum(int number); // 1 is "Today", 2 "Tomorrow", 4 "In three days", 13 "In 12 days"
};
} // namespace game
