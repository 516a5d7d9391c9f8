#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

// The publisher's pages, where he has none of his own.
namespace game {
// A text to read. Opened with [the key of its title, the text's].
class ReadingPanel : public AbstractAnimPanel {
    COMPONENT(ReadingPanel, AbstractAnimPanel, m_TxtTitle, m_TxtPage, m_BtnClose)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    Ref<engine::Text> m_TxtTitle, m_TxtPage;
    Ref<engine::Button> m_BtnClose;
};

// Where a player writes what he thinks. It is kept in letters.txt.
class LetterPanel : public AbstractAnimPanel {
    COMPONENT(LetterPanel, AbstractAnimPanel, m_Letter, m_BtnSend, m_BtnClose)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    void KeepLetter();
    void OnWritten() { m_BtnSend->SetInteractable(!m_Letter->text().empty()); }

    Ref<engine::InputField> m_Letter;
    Ref<engine::Button> m_BtnSend, m_BtnClose;
};
} // namespace game
