#pragma once
#include "engine/base/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/PublisherSdk.h"

// Replacements for the publisher's panels.
namespace game {
// Asks the player to confirm a purchase.
class StorePanel : public PanelOf<Panels::StorePanel, DialogPanel> {
    COMPONENT(StorePanel, DialogPanel, m_TxtAsk, m_BtnBuy)
protected:
    void OnUIInit() override;
    void OnPanelOpen(PelvanePaymentInfo product, Run<bool> closed) override;
    void OnClose() override;
private:
    Ref<engine::Text> m_TxtAsk;
    Ref<engine::Button> m_BtnBuy;
    Run<bool> m_closed;
    bool m_isBought = false;
};

// Shows a page of text.
class ReadingPanel : public PanelOf<Panels::ReadingPanel, DialogPanel> {
    COMPONENT(ReadingPanel, DialogPanel, m_TxtTitle, m_TxtPage)
protected:
    void OnPanelOpen(std::string title, std::string text) override;
private:
    Ref<engine::Text> m_TxtTitle, m_TxtPage;
};

// Where players write feedback. It is stored in letters.txt next to the saves.
class LetterPanel : public DialogPanel {
    COMPONENT(LetterPanel, DialogPanel, m_Letter, m_BtnSend)
protected:
    void OnUIInit() override;
private:
    void SendFeedback();
    void OnTextChanged() { m_BtnSend->SetInteractable(!engine::Trimmed(m_Letter->text()).empty()); }

    Ref<engine::InputField> m_Letter;
    Ref<engine::Button> m_BtnSend;
};
} // namespace game
