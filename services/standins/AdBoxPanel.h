#pragma once
#include "engine/ui/RectTransform.h"
#include "framework/ui/AbstractPanel.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
// An ad that doesn't fill the screen. There is one of each kind.
class AdBoxPanel : public PanelOf<Panels::AdBoxPanel, AbstractPanel> {
    COMPONENT(AdBoxPanel, AbstractPanel, m_Box)
public:
    static void Place(AdKind kind, const AdBox& box); // no-op unless it is open
    static void Hide(AdKind kind);
    bool isOverlay() const override { return true; }
protected:
    void OnPanelOpen(AdKind kind, AdBox box) override;
    void OnClose() override;
private:
    void Put(const AdBox& box);

    Ref<engine::RectTransform> m_Box;
    AdKind m_Kind{};
    static inline std::map<AdKind, Ref<AdBoxPanel>> s_open;
};
} // namespace game
