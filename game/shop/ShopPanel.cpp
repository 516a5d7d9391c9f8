#include "game/shop/ShopPanel.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "framework/data/LanguageTable.h"
#include "game/ids/Events.h"
#include "game/shop/IapRewardMgr.h"
#include "game/shop/PurchaseMgr.h"
#include "game/shop/ShopItems.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
static bool IsStoreOpen() { return PurchaseMgr::S().IsIapOpen(); }

void ShopPanel::OnUIInit()
{
    m_BtnPurchase->onClick.Add({this, [this] { Select(Tab::Purchase); }});
    m_BtnExchange->onClick.Add({this, [this] { Select(Tab::Exchange); }});
    m_BtnVIP->onClick.Add({this, [this] { Select(Tab::Vip); }});
    m_TrsHint->SetLocalScale(0);
    OnUpdateSubscribe();
    OnGiftBagPurchased();
    Select(Tab::Exchange);
}

void ShopPanel::OnOpen()
{
    RegisterEvent(Events::OnClickExchangeItemHint, &ShopPanel::ShowHint);
    RegisterEvent(Events::OnGiftBagPurchased, &ShopPanel::OnGiftBagPurchased);
    RegisterEvent(Events::OnUpdateSubscribe, &ShopPanel::OnUpdateSubscribe);
}

void ShopPanel::OnPanelOpen(const Args& args)
{
    PurchaseMgr::S().AskForProducts();
    Select(args.Enum(0, Tab::Exchange));
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
}

void ShopPanel::Select(Tab tab)
{
    const bool isStore = tab != Tab::Vip && tab != Tab::Exchange;
    if (isStore && !IsStoreOpen())
        return;
    m_ObjRootVIP->SetActive(tab == Tab::Vip);
    m_ObjRootExchange->SetActive(tab == Tab::Exchange);
    m_ObjTagExchange->SetActive(tab == Tab::Exchange);
    m_ObjRootPurchase->SetActive(isStore);
    m_ObjTagPurchase->SetActive(isStore);
    m_BtnPurchase->object().SetActive(!isStore && IsStoreOpen());
    m_BtnExchange->object().SetActive(tab != Tab::Exchange);
}

Ref<SceneObject> ShopPanel::GetFreeManager(const Args&) const
{
    const Ref<ShopItem_ExchangeMgr> item = object().FindBelow<ShopItem_ExchangeMgr>();
    const Ref<engine::Button> button = item ? item->freeButton() : nullptr;
    return button && button->isInteractable() ? &button->object() : nullptr;
}

// Beside what was tapped, and whole on the page.
void ShopPanel::ShowHint(const std::string& text, Vec3 place)
{
    constexpr float POP = 0.1f, STAYS = 1, MARGIN = 16;
    const Vec3 beside{-0.1f, 0, 0};
    engine::KillTweens(m_TrsHint);
    m_TxtHint->SetText(text);
    m_TrsHint->SetPosition(place + beside);
    const auto width = [](const SceneObject& widget) { return engine::RectTransform::Of(widget)->size().x; };
    const float room = (width(*m_TrsHint->parent()) - width(*m_TrsHint)) / 2 - MARGIN;
    const Vec3 at = m_TrsHint->localPosition();
    m_TrsHint->SetLocalPosition({std::clamp(at.x, -room, room), at.y, at.z});
    m_TrsHint->SetLocalScale(0);
    engine::Sequence({engine::ScaleTo(m_TrsHint, 1, POP), engine::ScaleTo(m_TrsHint, 0, POP).After(STAYS)});
}

void ShopPanel::OnUpdateSubscribe()
{
    m_TxtVIP->SetText(IapRewardMgr::S().IsSubscribed() ? TDLanguageTable::GetFormat("Shop_vip_activited", "")
                                                       : TDLanguageTable::Get("Vip_card"));
}

void ShopPanel::OnGiftBagPurchased() { m_ObjRootGiftbag->SetActive(!IapRewardMgr::IsBagPurchased()); }
} // namespace game
