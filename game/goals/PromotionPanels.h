#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// Offers a bag of goods for real money, once.
class PromotionBagPanel : public DialogPanel {
    COMPONENT(PromotionBagPanel, DialogPanel, m_BtnPurchase, m_TxtPrice, m_ProductId)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
private:
    void UpdatePrice();
    void OnClickPurchase();
    void OnPurchaseSuccess(const std::string& product);

    Ref<engine::Button> m_BtnPurchase;
    Ref<engine::Text> m_TxtPrice;
    std::string m_ProductId;
};

// Lists the benefits of club membership, and leads to the shop.
class PromotionVipPanel : public DialogPanel {
    COMPONENT(PromotionVipPanel, DialogPanel, m_BtnPurchase)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
private:
    void OnClickPurchase();
    void CheckSubState();

    Ref<engine::Button> m_BtnPurchase;
};
} // namespace game
