#include "game/shop/NoAdsPanel.h"

#include "framework/data/LanguageTable.h"
#include "game/ads/AdsPlayMgr.h"
#include "game/ids/Define.h"
#include "game/ids/events/Shop.h"
#include "game/shop/PurchaseMgr.h"
#include "services/sdk/DataAnalysisMgr.h"
#include "services/sdk/SDKEventID.h"

namespace game {
static void Report(bool hasBought)
{
    DataAnalysisMgr::S()
        .ResetEventMap()
        .AddEventParam("p_state", hasBought)
        .CustomEventDic(Define::EVENT_NOADS_PANEL, DAPE::ThinkingData);
}

static void Show(engine::Button& button, engine::Text& price, const std::string& product, bool isDone)
{
    const bool isOnSale = PurchaseMgr::S().IsIapOpen() && PurchaseMgr::S().FindInfo(product);
    button.SetInteractable(!isDone);
    price.SetText(isDone ? TDLanguageTable::Get("NoAds_done") : isOnSale ? PurchaseMgr::S().GetItemPrice(product) : "");
}

void NoAdsPanel::OnUIInit()
{
    m_BtnPurchase->onClick.Add({this, [this] { Buy(m_ProdId); }});
    m_BtnPurchaseAll->onClick.Add({this, [this] { Buy(m_ProdIdAll); }});
}

void NoAdsPanel::OnOpen()
{
    RegisterEvent({Events::OnPurchaseInitSuccess, Events::OnPurchaseSuccess, Events::OnPurchaseRestore},
                  &NoAdsPanel::CheckNoAdsState);
    RegisterEvent(Events::OnUpdateSubscribe, &NoAdsPanel::CheckNoAdsState);
    AdsPlayMgr::S().ShowBelow(*this);
}

void NoAdsPanel::OnPanelOpen()
{
    CheckNoAdsState();
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
}

void NoAdsPanel::CheckNoAdsState()
{
    const bool isAdFree = AdsPlayMgr::S().isNoAllAdsMode();
    Show(*m_BtnPurchase, *m_TxtPrice, m_ProdId, isAdFree || AdsPlayMgr::S().isNoAdsInterMode());
    Show(*m_BtnPurchaseAll, *m_TxtPriceAll, m_ProdIdAll, isAdFree);
}

void NoAdsPanel::Buy(const std::string& product)
{
    if (PurchaseMgr::S().DoPurchase(product))
        Report(true);
}

void NoAdsPanel::OnClickClose()
{
    HideSelfWithAnim();
    Report(false);
}
} // namespace game
