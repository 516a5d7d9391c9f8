#pragma once
#include <string>

namespace game {
// For what players do all the time: says when so many of a kind have come together that a report is due.
struct OstrumEvtDefine {
    static void SetPlayerActionInterval(const std::string& type, int interval, bool cleanCount = false);
    static bool AddPlayerActionCount(const std::string& type, int count = 1); // true: due, and it counts from 0 again
    static int GetActionIntervalFromType(const std::string& type);            // 0, and an error, for an unknown one
};
} // namespace game
