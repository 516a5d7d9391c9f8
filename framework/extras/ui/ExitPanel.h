#pragma once
#include "engine/ui/Button.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// Asks whether the player wants to leave.
class ExitPanel : public AbstractPanel {
    COMPONENT(ExitPanel, AbstractPanel, m_OkButton, m_CancelButton)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnOpen() override { SendEvent(Events::OnNeedHideBanner); }
    void OnClose() override { SendEvent(Events::OnNeedShowBanner); }
    void OnPanelOpen() override;
private:
    Ref<engine::Button> m_OkButton, m_CancelButton;
};
} // namespace game
