#pragma once
#include <string>

namespace game {
// One count in the settings that is given and taken in groups of three digits, each from -999 to 999.
struct MeasureUnitHelper {
    static bool AddCount(int billions, int millions, int thousands, int units);       // false: it would fall below 0
    static bool CompareToTotal(int billions, int millions, int thousands, int units); // is there as much?
    static std::string GetTotalCount();                                               // "1.5M"
};
} // namespace game
