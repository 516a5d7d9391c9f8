#include "services/standins/PublisherPanels.h"

#include "engine/platform/Files.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/FloatMessage.h"

namespace game {
using engine::Files;

void ReadingPanel::OnUIInit() { m_BtnClose->onClick.Add({this, &ReadingPanel::HideSelfWithAnim}); }

void ReadingPanel::OnPanelOpen(const Args& args)
{
    OpenDependPanel(EngineUI::MaskPanel, -1);
    m_TxtTitle->SetText(TDLanguageTable::Get(args.Text(0)));
    m_TxtPage->SetText(TDLanguageTable::Get(args.Text(1)));
}

BackKeyCodeResult ReadingPanel::OnBackKeyDown()
{
    HideSelfWithAnim();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}

void LetterPanel::OnUIInit()
{
    m_BtnClose->onClick.Add({this, &LetterPanel::HideSelfWithAnim});
    m_BtnSend->onClick.Add({this, &LetterPanel::KeepLetter});
    m_Letter->onChange.Add({this, &LetterPanel::OnWritten});
}

void LetterPanel::OnPanelOpen(const Args&)
{
    OpenDependPanel(EngineUI::MaskPanel, -1);
    OnWritten();
}

void LetterPanel::KeepLetter()
{
    if (!Files::Append(Files::dataFolder() + "/letters.txt", Clock::now().text() + "  " + m_Letter->text() + "\n"))
        return; // it stays in the field, and the log says why
    FloatMessage::S().ShowMsg(TDLanguageTable::Get("Letter_kept"));
    HideSelfWithAnim();
}

BackKeyCodeResult LetterPanel::OnBackKeyDown()
{
    HideSelfWithAnim();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}
} // namespace game
