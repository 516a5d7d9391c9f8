#include "services/ads/AdDisplayer.h"

#include "framework/core/Log.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/AdsAnalysisMgr.h"
#include "services/ads/AdsMgr.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void AdDisplayer::Show(const AdRequest& request)
{
    const TDAdPlacement* const placement = TDAdPlacementTable::GetData(request.placement);
    if (placement && !placement->isEnable && placement->rewardWhenDisable)
        request.watched(false);
    else if (placement && placement->isEnable && AdsMgr::S().IsTimeShowAble(*placement))
        UIMgr::S().OpenTopPanel(SDKUI::AdDisplayer, {request});
    else
        request.failed();
}

void AdDisplayer::OnPanelOpen(const Args& args)
{
    m_Request = args.Record<AdRequest>(0);
    m_Placement = TDAdPlacementTable::Find(m_Request.placement);
    m_AdInterface = m_Placement ? AdsMgr::S().GetAdInterface(m_Placement->adInterface0) : nullptr;
    m_State = State::Waiting;
    m_Begin = Clock::unscaled();
    m_IsRewarded = m_IsClicked = false;
    OnFrame(0);
}

void AdDisplayer::OnFrame(float)
{
    constexpr double PATIENCE = 0.5; // seconds: most adverts are there sooner
    const double waited = Clock::unscaled() - m_Begin;
    m_LoadingRoot->SetActive(m_State != State::Shown && waited > PATIENCE);
    if (m_State != State::Waiting)
        return;
    if (m_AdInterface && m_AdInterface->ShowAd(m_Request.tag, {this, &AdDisplayer::OnAdEvent})) {
        m_State = State::Starting;
        if (m_AdInterface->adType() == AdKind::Interstitial)
            AdsAnalysisMgr::AddInterShowCount();
    } else if (!m_AdInterface || waited >= m_Placement->maxWaitTime)
        CloseSelfPanel();
}

void AdDisplayer::OnAdEvent(AdEvent event)
{
    switch (event) {
    case AdEvent::ShowSuccess: return OnAdShown();
    case AdEvent::Click: m_IsClicked = true; return;
    case AdEvent::Close:
    case AdEvent::CloseRewarded:
        m_IsRewarded = event == AdEvent::CloseRewarded || m_AdInterface->adType() == AdKind::Interstitial;
        OnAdClosed();
        [[fallthrough]];
    default: CloseSelfPanel();
    }
}

void AdDisplayer::OnAdShown()
{
    m_State = State::Shown;
    AdsMgr::S().RecordShowTime(*m_Placement);
    DataAnalysisMgr::S().BeginTrackTimeEvent("s_ad_imp_end", DAPE::ThinkingData);
    SendEvent("s_ad_imp_show");
}

void AdDisplayer::OnAdClosed()
{
    const bool isVideo = m_AdInterface->adType() == AdKind::RewardVideo;
    if (isVideo && m_IsRewarded)
        AdsAnalysisMgr::AddRewardShowCount();
    SendEvent("s_ad_imp_end");
    DataAnalysisMgr::S().CustomEvent(isVideo ? "s_reward_video_imp" : "s_inter_imp", DAPE::ThinkingData, m_IsRewarded);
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
    const AdRequest request = std::exchange(m_Request, {});
    if (m_IsRewarded)
        request.watched(m_IsClicked);
    else
        request.failed();
}
} // namespace game
