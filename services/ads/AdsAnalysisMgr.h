#pragma once

namespace game {
// How many adverts this player has seen in all sessions.
struct AdsAnalysisMgr {
    static void AddRewardShowCount(); // one that he has watched to its reward
    static void AddInterShowCount();

    // For whoever wants to go by what he has done so far. Minutes of play are counted by the one who asks.
    static int lastVideoShowTime(); // the minute in which he last watched one to its reward
    static void SetLastVideoShowTime(int minute);
    static int lastShowVideoPassTime(); // minutes since then
    static void SetGameProcess();       // he has come one step further
    static constexpr bool IsInterAvailable() { return true; }
    static constexpr bool IsSecInterAvaliable() { return false; } // a second one right after the first
};
} // namespace game
