#pragma once

namespace game {
// Counts the ads that this player has seen in all sessions.
struct AdsAnalysisMgr {
    static void AddRewardShowCount(); // an ad watched up to its reward
    static void AddInterShowCount();

    // For rules that depend on what the player has done so far. The caller counts the minutes of play.
    static int lastVideoShowTime(); // the minute in which a rewarded ad was last watched
    static void SetLastVideoShowTime(int minute);
    static int lastShowVideoPassTime(); // minutes since then
    static void SetGameProcess();       // the player has made progress
    static constexpr bool IsInterAvailable() { return true; }
    static constexpr bool IsSecInterAvaliable() { return false; } // a second one right after the first
};
} // namespace game
