#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// Asks whether the player likes the game. Never again after a yes. Nothing opens it yet.
class RatePanel : public PanelOf<Panels::RatePanel, DialogPanel> {
    COMPONENT(RatePanel, DialogPanel, m_BtnOK, m_BtnCancel)
protected:
    void OnUIInit() override;
    void OnPanelOpen(std::string scene) override;
    void OnClickClose() override;
private:
    void OnClickOK();
    void Report(bool likes) const;

    Ref<engine::Button> m_BtnOK, m_BtnCancel;
    std::string m_Scene;
};
} // namespace game
