#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace game {
struct EngineDefine {
    static constexpr std::string_view BUZZ_STATE = "BuzzState"; // the player's switch for vibration: 1 or 0
};

struct CustomExtensions {
    // Moments as texts, for records and settings: milliseconds since 1970.
    static std::string GetTimeStamp();                                // by the local clock
    static std::string GetTimeStampUni();                             // by universal time
    static std::int64_t GetSecFromTimestamps(std::string_view stamp); // from a GetTimeStamp to now; 0 for no stamp

    // Days since the last new day under this key: 0 until the next one begins, 999999 at the first question.
    static int CheckIsNewDay(std::string_view key);
    static void DoBuzz(int milliseconds); // unless the player has switched it off
};

struct TimeHelper {
    static int PassSecond(std::string_view ticks); // since a moment in DateTime ticks; the largest number for none
};
} // namespace game
