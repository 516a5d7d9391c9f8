#pragma once

namespace game {
// How many adverts this player has seen in all sessions.
struct AdsAnalysisMgr {
    static void AddRewardShowCount(); // one that he has watched to its reward
    static void AddInterShowCount();
};
} // namespace game
