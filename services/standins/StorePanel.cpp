#include "services/standins/StorePanel.h"

#include "framework/data/LanguageTable.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
void StorePanel::OnUIInit()
{
    const auto buy = [this] {
        m_isBought = true;
        HideSelfWithAnim();
    };
    m_BtnBuy->onClick.Add({this, buy});
    m_BtnClose->onClick.Add({this, &StorePanel::HideSelfWithAnim});
}

void StorePanel::OnPanelOpen(const Args& args)
{
    OpenDependPanel(EngineUI::MaskPanel, -1);
    const auto& product = args.Record<PelvanePaymentInfo>(0);
    m_TxtAsk->SetText(TDLanguageTable::GetFormat("Store_ask", TDLanguageTable::Get(product.name), product.priceText()));
    m_closed = args.Call(1);
    m_isBought = false;
}

void StorePanel::OnClose()
{
    if (const auto closed = std::exchange(m_closed, {}))
        closed({m_isBought});
}

BackKeyCodeResult StorePanel::OnBackKeyDown()
{
    HideSelfWithAnim();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}
} // namespace game
