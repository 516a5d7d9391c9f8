#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace game {
struct EngineDefine {
    static constexpr std::string_view BUZZ_STATE = "BuzzState"; // the player's vibration setting: 1 or 0
};

struct CustomExtensions {
    // Timestamps as text, for records and settings: milliseconds since 1970.
    static std::string GetTimeStamp();                                // local time
    static std::string GetTimeStampUni();                             // UTC
    static std::int64_t GetSecFromTimestamps(std::string_view stamp); // seconds since a GetTimeStamp(); 0 if unreadable

    // Days since the date stored under this key, which a later date replaces. 999999 on the first call, -1 if the
    // stored date is unreadable.
    static int CheckIsNewDay(std::string_view key);
    static void DoBuzz(int milliseconds); // unless the player has switched vibration off
};

struct TimeHelper {
    static int PassSecond(std::string_view ticks); // since a time in DateTime ticks; INT_MAX if unreadable
};
} // namespace game
