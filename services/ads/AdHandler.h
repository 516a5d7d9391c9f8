#pragma once
#include "services/ads/AdAdapter.h"

namespace game {
enum class AdState { NONE, Loading, Loaded, Showing, Failed };

// An ad unit and its state. If a network doesn't respond, the unit counts as failed. A failed unit pauses before it
// loads again, longer after each failure in a row.
class AdHandler : public Object {
public:
    AdHandler(const TDAdConfig& unit, AdAdapter& network) : m_Config(unit), m_Adapter(network) {}

    void PreLoadAd();                                        // no-op unless it is idle
    void ShowAd(std::string_view scene, Run<AdEvent> shown); // when it is ready; `shown` gets all events until the end
    void RefreshAd() { m_Adapter->Load(m_Config, {this, &AdHandler::OnAdEvent}); } // while it is shown
    void HideAd();
    void SetListener(Run<AdEvent> shown) { m_Shown = std::move(shown); }

    const TDAdConfig& conf() const { return m_Config; }
    int ecpm() const { return m_Config.ecpm + m_Adapter->adPlatformScore(); }
    AdState adState() const; // also NONE if the network has lost the ad, or has shown it for another unit
    AdAdapter& adAdapter() const { return *m_Adapter; }
    bool isAdReady() const { return adState() == AdState::Loaded; }
    bool isAdPlatformEnable() const { return m_Adapter->isEnabled(m_Config.adType); }
private:
    void OnAdEvent(AdEvent event);
    bool isExpected(AdEvent event) const;
    void Enter(AdState state, float seconds = 0);
    void OnTimeOver();
    void Fail();
    void PauseRequests(int failures);

    const TDAdConfig& m_Config;
    Ref<AdAdapter> m_Adapter;
    Run<AdEvent> m_Shown;
    AdState m_AdState = AdState::NONE;
    int m_Timer = 0; // limits how long the state may last
    int m_FailedCounter = 0;
};
} // namespace game
