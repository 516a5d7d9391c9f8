#include "services/standins/PublisherPanels.h"

#include "engine/platform/Files.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/AutoTranslation.h"
#include "framework/ui/FloatMessage.h"
#include "framework/ui/UIFinder.h"
#include "services/sdk/DeviceInfo.h"
#include "services/sdk/MailMgr.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
using engine::Files;

void StorePanel::OnUIInit()
{
    const auto buy = [this] {
        m_isBought = true;
        HideSelfWithAnim();
    };
    m_BtnBuy->onClick.Add({this, buy});
}

void StorePanel::OnPanelOpen(PelvanePaymentInfo product, Run<bool> closed)
{
    m_TxtAsk->SetText(TDLanguageTable::GetFormat("Store_ask", TDLanguageTable::Get(product.name), product.priceText()));
    m_closed = std::move(closed);
    m_isBought = false;
}

void StorePanel::OnClose()
{
    if (const auto closed = std::exchange(m_closed, {}))
        closed(m_isBought);
}

void ReadingPanel::OnPanelOpen(std::string title, std::string text)
{
    m_TxtTitle->SetText(TDLanguageTable::Get(title));
    m_TxtPage->SetText(TDLanguageTable::Get(text));
}

void LetterPanel::OnUIInit()
{
    m_BtnSend->onClick.Add({this, &LetterPanel::SendFeedback});
    m_Letter->onChange.Add({this, &LetterPanel::OnTextChanged});
    if (MailMgr::S().IsMailConfValid())
        UIFinder::Find<AutoTranslation>(&m_BtnSend->object(), "label")->SetKey("Letter_mail");
    MailMgr::S().sentCallback = [] { FloatMessage::S().ShowMsg(TDLanguageTable::Get("Letter_sent")); };
    MailMgr::S().failedCallback = [] { FloatMessage::S().ShowMsg(TDLanguageTable::Get("Letter_kept")); };
    OnTextChanged();
}

void LetterPanel::SendFeedback()
{
    if (!Files::Append(Files::dataFolder() + "/letters.txt", Clock::now().text() + "  " + m_Letter->text() + "\n"))
        return; // the text stays in the field, and the error is logged
    if (MailMgr::S().IsMailConfValid())
        MailMgr::S().SendFeedbackMail("ID " + DeviceInfo::GetDeviceID(), "", m_Letter->text());
    else
        FloatMessage::S().ShowMsg(TDLanguageTable::Get("Letter_kept"));
    HideSelfWithAnim();
}
} // namespace game
