#pragma once
#include "framework/core/Singleton.h"

namespace game {
// Asks the player to rate the game, in the way that the store offers.
class RateMgr : public TSingleton<RateMgr> {
public:
    void RequestReview(); // the store decides whether the player sees anything
    void OpenRatingPage();
    // Both count their calls, and return true if this call has asked the player.
    bool RequestReviewCount(int frequency);  // the 1st call, then every frequency-th; 0: only the 1st, -1: every call
    bool RequestReviewAfterTimes(int times); // every times-th call; 0: never, -1: every call
private:
    int m_RateCount = 0, m_RequestTimes = 0;
};
} // namespace game
