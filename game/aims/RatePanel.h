#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// Asks whether the player likes the game. Opened with [where the question came from]; never again after a yes.
class RatePanel : public DialogPanel {
    COMPONENT(RatePanel, DialogPanel, m_BtnOK, m_BtnCancel)
public:
    static void AskNowAndThen(std::string_view scene); // when it is time
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnClickClose() override;
private:
    void OnClickOK();
    void Report(bool likes) const;

    Ref<engine::Button> m_BtnOK, m_BtnCancel;
    std::string m_Scene;
};
} // namespace game
