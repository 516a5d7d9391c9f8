#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/ids/panels/Shop.h"

namespace game {
// The shop. Opens on the exchange tab unless another one is given. The club's page has no tab of its own.
class ShopPanel : public PanelOf<Panels::ShopPanel, DialogPanel> {
    COMPONENT(ShopPanel, DialogPanel, m_BtnPurchase, m_BtnExchange, m_ObjTagPurchase, m_ObjTagExchange,
              m_ObjRootPurchase, m_ObjRootExchange, m_ObjRootVIP, m_ObjRootGiftbag, m_TrsHint, m_TxtHint)
public:
    Ref<SceneObject> GetFreeManager(const Args&) const; // the button of the free draw; null if there is none
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(std::optional<ShopTab> tab) override;
private:
    void Select(ShopTab tab);
    void ShowHint(const std::string& text, Vec3 place);
    void OnGiftBagPurchased();

    Ref<engine::Button> m_BtnPurchase, m_BtnExchange;
    Ref<SceneObject> m_ObjTagPurchase, m_ObjTagExchange, m_ObjRootPurchase, m_ObjRootExchange, m_ObjRootVIP,
        m_ObjRootGiftbag, m_TrsHint;
    Ref<engine::Text> m_TxtHint;
};
} // namespace game
