#include "services/sdk/RateMgr.h"

#include "services/sdk/SocialMgr.h"
#include "services/standins/ReportLog.h"

namespace game {
void RateMgr::RequestReview() { ReportLog::Write("store", "review"); }

void RateMgr::OpenRatingPage() { SocialMgr::S().OpenMarketRatePage(); }

bool RateMgr::RequestReviewCount(int frequency)
{
    const int before = m_RateCount++;
    const bool isTime = frequency == -1 || (frequency == 0 ? before == 0 : before % frequency == 0);
    if (isTime)
        RequestReview();
    return isTime;
}

bool RateMgr::RequestReviewAfterTimes(int times)
{
    ++m_RequestTimes;
    const bool isTime = times == -1 || (times != 0 && m_RequestTimes % times == 0);
    if (isTime)
        RequestReview();
    return isTime;
}
} // namespace game
