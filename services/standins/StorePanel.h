#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
// Asks before it sells. Opened with [PelvanePaymentInfo, a callback], which hears once whether it was bought.
class StorePanel : public AbstractAnimPanel {
    COMPONENT(StorePanel, AbstractAnimPanel, m_TxtAsk, m_BtnBuy, m_BtnClose)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
    void OnClose() override;
private:
    Ref<engine::Text> m_TxtAsk;
    Ref<engine::Button> m_BtnBuy, m_BtnClose;
    Run<const Args&> m_closed;
    bool m_isBought = false;
};
} // namespace game
