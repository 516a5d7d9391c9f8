#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "framework/ui/AbstractPanel.h"
#include "services/ads/AdInterface.h"
#include "services/ads/SDKUI.h"

namespace game {
// A request for an ad. Exactly one of `watched` and `failed` runs, possibly during the request.
struct AdRequest {
    std::string placement, tag;
    Run<bool> watched; // to its end, or to its reward; true if it was clicked
    Run<> failed;
    Run<> missing;        // runs before that if no ad was shown
    bool isForced = true; // false: with AdsMgr::isNoAdsMode(), the player is rewarded without an ad
};

// Covers the game from the request until the ad has closed, and blocks touches and the back key.
class AdDisplayer : public PanelOf<Panels::AdDisplayer, AbstractPanel> {
    COMPONENT(AdDisplayer, AbstractPanel, m_LoadingRoot, m_BtnClose)
public:
    static void Show(const AdRequest& request);
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(AdRequest request) override;
    void OnFrame(float seconds) override;
    void OnClose() override;
private:
    enum class State { Waiting, Starting, Shown, Over };

    void StopWaiting();
    void OnAdEvent(AdEvent event);
    void DetectVanishedAd(float seconds);
    void OnAdShown();
    void OnAdClosed();
    void SendEvent(std::string_view event) const;

    Ref<SceneObject> m_LoadingRoot; // visible while the player waits
    Ref<engine::Button> m_BtnClose;
    AdRequest m_Request;
    const TDAdPlacement* m_Placement = nullptr;
    Ref<AdInterface> m_AdInterface;
    State m_State = State::Waiting;
    double m_Begin = 0;
    float m_SecondsOnTop = 0; // seconds since an ad last covered the panel
    bool m_IsRewarded = false, m_IsClicked = false;
};
} // namespace game
