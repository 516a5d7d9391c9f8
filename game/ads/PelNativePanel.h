#pragma once
#include "framework/ui/AbstractPanel.h"
#include "services/ads/NativeAdView.h"

namespace game {
// An ad below a dialog. It is invisible until it has loaded; then the dialog makes room.
class PelNativePanel : public AbstractPanel {
    COMPONENT(PelNativePanel, AbstractPanel, m_Ad)
protected:
    void OnOpen() override;
    void OnFrame(float seconds) override;
private:
    Ref<NativeAdView> m_Ad;
    bool m_isSeen = false;
};
} // namespace game
