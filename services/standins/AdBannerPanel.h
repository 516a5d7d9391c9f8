#pragma once
#include "engine/ui/RectTransform.h"
#include "framework/ui/AbstractPanel.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
// The ad banner below or above the main screen. It covers nothing, so the main screen still counts as the top panel.
class AdBannerPanel : public PanelOf<Panels::AdBannerPanel, AbstractPanel> {
    COMPONENT(AdBannerPanel, AbstractPanel, m_Lower, m_Upper)
public:
    bool isOverlay() const override { return true; }
protected:
    void OnPanelOpen(PelBannerLocation where) override
    {
        m_Lower->SetActive(where == PelBannerLocation::Bottom);
        m_Upper->SetActive(where == PelBannerLocation::Top);
    }
private:
    Ref<SceneObject> m_Lower, m_Upper;
};
} // namespace game
