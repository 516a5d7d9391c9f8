#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "services/ads/SDKUI.h"

namespace game {
// The desktop's replacement for a phone's full-screen ad: a card with a picture.
class AdCardPanel : public PanelOf<Panels::AdCardPanel, DialogPanel> {
    COMPONENT(AdCardPanel, DialogPanel, m_BtnDone, m_Time, m_TxtTime)
public:
    BackKeyCodeResult OnBackKeyDown() override; // closes it once the reward is earned
protected:
    void OnUIInit() override;
    void OnPanelOpen(float seconds, Run<bool> closed) override;
    void OnFrame(float seconds) override;
    void OnClose() override;
private:
    double secondsLeft() const { return m_End - Clock::unscaled(); }

    Ref<engine::Button> m_BtnDone;
    Ref<engine::Image> m_Time; // a bar that fills
    Ref<engine::Text> m_TxtTime;
    float m_Seconds = 0;
    double m_End = 0; // on the unscaled clock
    bool m_IsEarned = false;
    Run<bool> m_Closed;
};
} // namespace game
