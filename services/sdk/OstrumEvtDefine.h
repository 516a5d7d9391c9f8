#pragma once
#include <string>

namespace game {
// For very frequent actions: counts them, so that one report covers many.
struct OstrumEvtDefine {
    static void SetPlayerActionInterval(const std::string& type, int interval, bool cleanCount = false);
    static bool AddPlayerActionCount(const std::string& type, int count = 1); // true: due, and the count restarts at 0
    static int GetActionIntervalFromType(const std::string& type);            // 0 and an error for an unknown type
};
} // namespace game
