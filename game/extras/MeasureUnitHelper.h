#pragma once
#include <string>

namespace game {
// A counter in the settings, passed in groups of three digits, each from -999 to 999.
struct MeasureUnitHelper {
    static bool AddCount(int billions, int millions, int thousands, int units);       // false if it would go below 0
    static bool CompareToTotal(int billions, int millions, int thousands, int units); // at least this much?
    static std::string GetTotalCount();                                               // "1.5M"
};
} // namespace game
