#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// Sells ad removal for real money: only for interstitial ads, or for all ads.
class NoAdsPanel : public DialogPanel {
    COMPONENT(NoAdsPanel, DialogPanel, m_BtnPurchase, m_BtnPurchaseAll, m_TxtPrice, m_TxtPriceAll, m_ProdId,
              m_ProdIdAll)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
    void OnClickClose() override;
private:
    void CheckNoAdsState();
    void Buy(const std::string& product);

    Ref<engine::Button> m_BtnPurchase, m_BtnPurchaseAll;
    Ref<engine::Text> m_TxtPrice, m_TxtPriceAll;
    std::string m_ProdId, m_ProdIdAll;
};
} // namespace game
