#include "game/goals/PromotionPanels.h"

#include "framework/ui/UIMgr.h"
#include "game/ids/Define.h"
#include "game/ids/events/Shop.h"
#include "game/ids/panels/Shop.h"
#include "game/shop/IapRewardMgr.h"
#include "game/shop/PurchaseMgr.h"
#include "services/sdk/DataAnalysisMgr.h"
#include "services/sdk/SDKEventID.h"

namespace game {
static void Report(std::string_view event, std::string_view product)
{
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("p_product", product).CustomEventDic(event, DAPE::ThinkingData);
}

void PromotionBagPanel::OnUIInit() { m_BtnPurchase->onClick.Add({this, &PromotionBagPanel::OnClickPurchase}); }

void PromotionBagPanel::OnOpen()
{
    RegisterEvent(Events::OnPurchaseInitSuccess, &PromotionBagPanel::UpdatePrice);
    RegisterEvent(Events::OnPurchaseSuccess, &PromotionBagPanel::OnPurchaseSuccess);
    RegisterEvent(Events::OnPurchaseRestore, &PromotionBagPanel::OnPurchaseSuccess);
}

void PromotionBagPanel::OnPanelOpen()
{
    UpdatePrice();
    Report(Define::EVENT_PROMOTION_OPEN, m_ProductId);
}

void PromotionBagPanel::UpdatePrice() { m_TxtPrice->SetText(PurchaseMgr::S().GetItemPrice(m_ProductId)); }

void PromotionBagPanel::OnClickPurchase()
{
    if (PurchaseMgr::S().DoPurchase(m_ProductId))
        Report(Define::EVENT_PROMOTION_CLICK, m_ProductId);
}

void PromotionBagPanel::OnPurchaseSuccess(const std::string& product)
{
    if (product == m_ProductId)
        HideSelfWithAnim();
}

void PromotionVipPanel::OnUIInit() { m_BtnPurchase->onClick.Add({this, &PromotionVipPanel::OnClickPurchase}); }

void PromotionVipPanel::OnOpen() { RegisterEvent(Events::OnUpdateSubscribe, &PromotionVipPanel::CheckSubState); }

void PromotionVipPanel::OnPanelOpen() { Report(Define::EVENT_PROMOTION_OPEN, IapRewardMgr::SUBSCRIPTION); }

void PromotionVipPanel::OnClickPurchase()
{
    UIMgr::S().OpenPanel(Panels::ShopPanel, ShopTab::Vip);
    HideSelfWithAnim();
    Report(Define::EVENT_PROMOTION_CLICK, IapRewardMgr::SUBSCRIPTION);
}

void PromotionVipPanel::CheckSubState()
{
    if (IapRewardMgr::S().IsSubscribed())
        HideSelfWithAnim();
}
} // namespace game
