#include "services/ads/AdDisplayer.h"

#include "framework/core/Log.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/AdEventLogger.h"
#include "services/ads/AdsAnalysisMgr.h"
#include "services/ads/AdsMgr.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void AdDisplayer::Show(const AdRequest& request)
{
    const TDAdPlacement* const placement = TDAdPlacementTable::Find(request.placement);
    if (!placement || placement->adInterface0.empty())
        Log::e("Invalid First AD PlacementID.{0}", request.placement);
    const bool isSpared = !request.isForced && AdsMgr::isNoAdsMode();
    if (placement && (isSpared || (!placement->isEnable && placement->rewardWhenDisable)))
        request.watched(false);
    else if (placement && placement->isEnable && AdsMgr::S().IsTimeShowAble(*placement))
        UIMgr::S().OpenTopPanel(Panels::AdDisplayer, request);
    else {
        request.missing();
        request.failed();
    }
}

void AdDisplayer::OnPanelOpen(AdRequest request)
{
    m_Request = std::move(request);
    m_Placement = TDAdPlacementTable::Find(m_Request.placement);
    m_AdInterface = m_Placement ? AdsMgr::S().GetAdInterface(m_Placement->adInterface0) : nullptr;
    if (m_Placement && !m_AdInterface)
        Log::e("#AD Not Find ADInterface:{0}", m_Placement->adInterface0);
    m_State = State::Waiting;
    m_Begin = Clock::unscaled();
    m_IsRewarded = m_IsClicked = false;
    if (m_AdInterface && !m_AdInterface->isAdReady())
        m_AdInterface->LoadNext();
    OnFrame(0);
}

void AdDisplayer::OnUIInit() { m_BtnClose->onClick.Add({this, &AdDisplayer::StopWaiting}); }

void AdDisplayer::StopWaiting()
{
    if (m_State == State::Waiting)
        CloseSelfPanel();
}

BackKeyCodeResult AdDisplayer::OnBackKeyDown()
{
    StopWaiting();
    return BackKeyCodeResult::BLOCK;
}

// Runs exactly one of the two callbacks.
static void Answer(const AdRequest& request, bool isWatched, bool isClicked)
{
    if (isWatched)
        request.watched(isClicked);
    else
        request.failed();
}

static bool isPaid(AdEvent end, const AdInterface& ads)
{
    return end == AdEvent::CloseRewarded || (end == AdEvent::Close && !isRewarded(ads.adType()));
}

void AdDisplayer::OnFrame(float seconds)
{
    constexpr double TIMEOUT = 0.5; // seconds; most ads start sooner
    if (m_State == State::Starting || m_State == State::Shown)
        DetectVanishedAd(seconds);
    const double waited = Clock::unscaled() - m_Begin;
    m_LoadingRoot->SetActive(m_State != State::Shown && waited > TIMEOUT);
    if (m_State != State::Waiting)
        return;
    if (m_AdInterface && m_AdInterface->ShowAd(m_Request.tag, {this, &AdDisplayer::OnAdEvent})) {
        m_State = State::Starting;
        m_SecondsOnTop = 0;
        if (m_AdInterface->adType() == AdKind::Interstitial)
            AdsAnalysisMgr::AddInterShowCount();
    } else if (!m_AdInterface || !m_AdInterface->isAdExpected() || waited >= m_Placement->maxWaitTime)
        CloseSelfPanel();
}

void AdDisplayer::OnAdEvent(AdEvent event)
{
    switch (event) {
    case AdEvent::ShowSuccess: return OnAdShown();
    case AdEvent::ShowFail:
        if (m_State != State::Starting)
            return CloseSelfPanel();
        m_State = State::Waiting; // the next best ad can be shown
        return;
    case AdEvent::Click: m_IsClicked = true; return;
    case AdEvent::Close:
    case AdEvent::CloseRewarded:
        m_IsRewarded = isPaid(event, *m_AdInterface);
        OnAdClosed();
        [[fallthrough]];
    default: CloseSelfPanel();
    }
}

// While an ad is shown, it covers this panel, or the whole game is paused. If neither has been the case for a while,
// the ad has disappeared without an event. The player can go on, and is still rewarded if an event arrives later.
void AdDisplayer::DetectVanishedAd(float seconds)
{
    constexpr float TIMEOUT = 3; // seconds
    m_SecondsOnTop = UIMgr::S().FindTopDialog() == int(SDKUI::AdDisplayer) ? m_SecondsOnTop + seconds : 0;
    if (m_SecondsOnTop < TIMEOUT)
        return;
    if (m_State == State::Starting)
        m_Request.missing();
    const auto answerLate = [request = std::exchange(m_Request, {}), ads = m_AdInterface](AdEvent event) {
        if (event != AdEvent::Click && event != AdEvent::ShowSuccess)
            Answer(request, isPaid(event, *ads), false);
    };
    m_AdInterface->SetListener(Run<AdEvent>::Always(answerLate));
    CloseSelfPanel();
}

void AdDisplayer::OnAdShown()
{
    if (std::exchange(m_State, State::Shown) == State::Shown)
        return;
    AdsMgr::S().RecordShowTime(*m_Placement);
    DataAnalysisMgr::S().BeginTrackTimeEvent("s_ad_imp_end", DAPE::ThinkingData);
    SendEvent("s_ad_imp_show");
}

void AdDisplayer::OnAdClosed()
{
    if (isRewarded(m_AdInterface->adType()) && m_IsRewarded)
        AdsAnalysisMgr::AddRewardShowCount();
    SendEvent("s_ad_imp_end");
    AdEventLogger::LogImpression(m_AdInterface->adType(), m_IsRewarded);
}

void AdDisplayer::SendEvent(std::string_view event) const
{
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("ad_tag", m_Request.tag);
    DataAnalysisMgr::S().AddEventParam("interface", m_Placement->adInterface0);
    DataAnalysisMgr::S().AddEventParam("ad_type", m_AdInterface->adType());
    DataAnalysisMgr::S().CustomEventDic(event, DAPE::ThinkingData);
}

void AdDisplayer::OnClose()
{
    if (m_State != State::Shown)
        m_Request.missing();
    m_State = State::Over; // the closed panel is reused for the next ad
    Answer(std::exchange(m_Request, {}), m_IsRewarded, m_IsClicked);
}
} // namespace game
