#pragma once
#include "framework/core/Singleton.h"

namespace game {
// Asks for an opinion of the game, in the way that the store offers.
class RateMgr : public TSingleton<RateMgr> {
public:
    void RequestReview(); // the store decides whether anything is seen of it
    void OpenRatingPage();
    // Each call counts; true when this one has asked.
    bool RequestReviewCount(int frequency);  // the 1st, and each frequency-th after it; 0: only the 1st, -1: always
    bool RequestReviewAfterTimes(int times); // each times-th; 0: never, -1: always
private:
    int m_RateCount = 0, m_RequestTimes = 0;
};
} // namespace game
