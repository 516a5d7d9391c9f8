#include "services/ads/AdHandler.h"

#include "framework/core/Log.h"
#include "framework/core/Timer.h"
#include "services/sdk/RemoteConfigTable.h"

namespace game {
namespace {
// How long a unit pauses, in seconds.
struct RetryDelays {
    int first, more; // after each further failure in a row
};

RetryDelays RetryDelaysOf(AdKind kind)
{
    switch (kind) {
    case AdKind::Banner:
    case AdKind::MRec: return {30, 10};
    case AdKind::Interstitial:
    case AdKind::RewardVideo:
    case AdKind::RewardInter:
        return {TDRemoteConfigTable::QueryInt("ad_failed_wait_duration", 10, 2),
                TDRemoteConfigTable::QueryInt("ad_failed_wait_add_offset", 5, 2)};
    default: return {10, 3};
    }
}
} // namespace

void AdHandler::PreLoadAd()
{
    constexpr float LONGEST = 60; // seconds
    if (adState() != AdState::NONE)
        return;
    Enter(AdState::Loading, LONGEST);
    Log::i("AD-PreLoadAd:{0} - Time:{1}", m_Config.id, Clock::real());
    m_Adapter->Load(m_Config, {this, &AdHandler::OnAdEvent});
}

AdState AdHandler::adState() const
{
    return m_AdState == AdState::Loaded && !m_Adapter->isReady(m_Config) ? AdState::NONE : m_AdState;
}

void AdHandler::ShowAd(std::string_view scene, Run<AdEvent> shown)
{
    constexpr float LONGEST = 10; // seconds until it must be visible
    m_Shown = std::move(shown);
    Enter(AdState::Showing, LONGEST);
    m_Adapter->Show(m_Config, scene);
}

void AdHandler::HideAd()
{
    m_Shown = {};
    Enter(AdState::NONE);
    m_Adapter->Hide(m_Config);
}

// Filters out events that are repeated or too late.
bool AdHandler::isExpected(AdEvent event) const
{
    switch (event) {
    case AdEvent::Loaded: return m_AdState != AdState::Showing;
    case AdEvent::LoadFail: return m_AdState == AdState::Loading;
    default: return m_AdState == AdState::Showing;
    }
}

void AdHandler::OnAdEvent(AdEvent event)
{
    if (!isExpected(event))
        return;
    switch (event) {
    case AdEvent::Loaded:
        m_FailedCounter = 0;
        Enter(AdState::Loaded);
        break;
    case AdEvent::LoadFail:
    case AdEvent::ShowFail: Fail(); break;
    case AdEvent::ShowSuccess: {
        constexpr float LONGEST = 600; // seconds of running game; most ads pause it
        Enter(AdState::Showing, isFullScreen(m_Config.adType) ? LONGEST : 0);
        break;
    }
    case AdEvent::Close:
    case AdEvent::CloseRewarded:
        if (m_Adapter->isFrquencyControl(m_Config))
            PauseRequests(0);
        else
            Enter(AdState::NONE);
        break;
    case AdEvent::Click: break;
    }
    const Run<AdEvent> shown = m_AdState == AdState::Showing ? m_Shown : std::exchange(m_Shown, {});
    shown(event);
}

void AdHandler::Enter(AdState state, float seconds)
{
    Timer::S().Cancel(m_Timer);
    m_AdState = state;
    m_Timer = seconds > 0 ? Timer::S().Post2Really({this, &AdHandler::OnTimeOver}, seconds) : 0;
}

void AdHandler::OnTimeOver()
{
    if (m_AdState == AdState::Failed)
        Enter(AdState::NONE);
    else
        OnAdEvent(m_AdState == AdState::Loading ? AdEvent::LoadFail : AdEvent::ShowFail);
}

void AdHandler::Fail()
{
    if (m_Adapter->hasSeriousError(m_Config)) {
        Log::i("AD-AdLoadSeriousFailed:{0}", m_Config.id);
        m_Adapter->Pause(m_Config.adType);
    } else {
        Log::i("AD-AdLoadFailed:{0}", m_Config.id);
    }
    PauseRequests(m_FailedCounter++);
}

void AdHandler::PauseRequests(int failures)
{
    constexpr int LONGEST = 64; // seconds
    const RetryDelays delays = RetryDelaysOf(m_Config.adType);
    Enter(AdState::Failed, float(std::min(LONGEST, delays.first + delays.more * failures)));
}
} // namespace game
