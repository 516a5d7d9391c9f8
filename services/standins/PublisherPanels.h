#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

// What the publisher would show the player.
namespace game {
// A dialog with a way out. Who overrides its hooks calls them, too.
class PublisherDialog : public AbstractAnimPanel {
    COMPONENT(PublisherDialog, AbstractAnimPanel, m_BtnClose)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    Ref<engine::Button> m_BtnClose;
};

// Asks before it sells. Opened with [PelvanePaymentInfo, a callback], which hears once whether it was bought.
class StorePanel : public PublisherDialog {
    COMPONENT(StorePanel, PublisherDialog, m_TxtAsk, m_BtnBuy)
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnClose() override;
private:
    Ref<engine::Text> m_TxtAsk;
    Ref<engine::Button> m_BtnBuy;
    Run<const Args&> m_closed;
    bool m_isBought = false;
};

// A text to read. Opened with [the key of its title, the text's].
class ReadingPanel : public PublisherDialog {
    COMPONENT(ReadingPanel, PublisherDialog, m_TxtTitle, m_TxtPage)
protected:
    void OnPanelOpen(const Args& args) override;
private:
    Ref<engine::Text> m_TxtTitle, m_TxtPage;
};

// Where a player writes what he thinks. It is kept in letters.txt beside the saves.
class LetterPanel : public PublisherDialog {
    COMPONENT(LetterPanel, PublisherDialog, m_Letter, m_BtnSend)
protected:
    void OnUIInit() override;
private:
    void KeepLetter();
    void OnWritten() { m_BtnSend->SetInteractable(!m_Letter->text().empty()); }

    Ref<engine::InputField> m_Letter;
    Ref<engine::Button> m_BtnSend;
};
} // namespace game
