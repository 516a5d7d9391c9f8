#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "framework/ui/AbstractPanel.h"
#include "services/ads/AdInterface.h"
#include "services/ads/SDKUI.h"

namespace game {
// Who wants an advert, and where. Exactly one of the two callbacks runs, perhaps within the request.
struct AdRequest {
    std::string placement, tag;
    Run<bool> watched; // to its end, or to its reward; was it clicked?
    Run<> failed;
    Run<> missing;        // before that, when none has come to be seen
    bool isForced = true; // else nobody has to watch it while AdsMgr::isNoAdsMode(), and is paid all the same
};

// Lies over the game from the request until the advert has gone, and keeps touches and the back key from it.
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
    void LookForGoneAd(float seconds);
    void OnAdShown();
    void OnAdClosed();
    void SendEvent(std::string_view event) const;

    Ref<SceneObject> m_LoadingRoot; // seen while the player waits
    Ref<engine::Button> m_BtnClose;
    AdRequest m_Request;
    const TDAdPlacement* m_Placement = nullptr;
    Ref<AdInterface> m_AdInterface;
    State m_State = State::Waiting;
    double m_Begin = 0;
    float m_Alone = 0; // seconds since an advert was last seen over it
    bool m_IsRewarded = false, m_IsClicked = false;
};
} // namespace game
