#include "services/ads/AdHandler.h"

#include "framework/core/Log.h"
#include "framework/core/Timer.h"

namespace game {
void AdHandler::PreLoadAd()
{
    constexpr float LONGEST = 60; // seconds
    if (m_AdState != AdState::NONE)
        return;
    Enter(AdState::Loading, LONGEST);
    m_Adapter->Load(m_Config, {this, &AdHandler::OnNotice});
}

void AdHandler::ShowAd(std::string_view scene, Run<AdNotice> shown)
{
    constexpr float LONGEST = 10; // seconds until it is seen
    m_Shown = std::move(shown);
    Enter(AdState::Showing, LONGEST);
    m_Adapter->Show(m_Config, scene);
}

// What comes twice or too late changes nothing.
bool AdHandler::isExpected(AdNotice notice) const
{
    switch (notice) {
    case AdNotice::Loaded: return m_AdState != AdState::Showing;
    case AdNotice::LoadFailed: return m_AdState == AdState::Loading;
    default: return m_AdState == AdState::Showing;
    }
}

void AdHandler::OnNotice(AdNotice notice)
{
    if (!isExpected(notice))
        return;
    switch (notice) {
    case AdNotice::Loaded:
        m_FailedCounter = 0;
        Enter(AdState::Loaded);
        break;
    case AdNotice::LoadFailed:
    case AdNotice::ShowFailed: Fail(); break;
    case AdNotice::Shown: Enter(AdState::Showing); break;
    case AdNotice::Closed: Enter(AdState::NONE); break;
    case AdNotice::Clicked:
    case AdNotice::Rewarded: break;
    }
    const Run<AdNotice> shown = m_AdState == AdState::Showing ? m_Shown : std::exchange(m_Shown, {});
    shown(notice);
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
        OnNotice(m_AdState == AdState::Loading ? AdNotice::LoadFailed : AdNotice::ShowFailed);
}

void AdHandler::Fail()
{
    constexpr int FIRST = 10, MORE = 5, LONGEST = 64; // seconds
    Log::i("AD-AdLoadFailed:{0}", m_Config.id);
    Enter(AdState::Failed, float(std::min(LONGEST, FIRST + MORE * m_FailedCounter++)));
}
} // namespace game
