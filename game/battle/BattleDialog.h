#pragma once
#include "engine/ui/Button.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
// What all dialogs of the duel have in common: they dim what is behind them, and go by their button or the back key.
class BattleDialog : public AbstractAnimPanel {
    COMPONENT(BattleDialog, AbstractAnimPanel, m_BtnClose)
public:
    BackKeyCodeResult OnBackKeyDown() final;
protected:
    void OnOpen() final;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
    virtual void OnClickClose() { HideSelfWithAnim(); }
private:
    Ref<engine::Button> m_BtnClose;
};
} // namespace game
