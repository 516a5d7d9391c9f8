#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
// Opened with a tab, 0 for the club, 1 for exchanges (as without one), others for the store.
class ShopPanel : public AbstractAnimPanel {
    COMPONENT(ShopPanel, AbstractAnimPanel, m_BtnClose, m_BtnPurchase, m_BtnExchange, m_ObjTagPurchase,
              m_ObjTagExchange, m_ObjRootPurchase, m_ObjRootExchange, m_ObjRootVIP, m_ObjRootGiftbag, m_TrsHint,
              m_TxtHint)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    enum class Tab { Vip, Exchange, Purchase };

    void Select(Tab tab);
    void ShowHint(const Args& args);
    void OnGiftBagPurchased();

    Ref<engine::Button> m_BtnClose, m_BtnPurchase, m_BtnExchange;
    Ref<SceneObject> m_ObjTagPurchase, m_ObjTagExchange, m_ObjRootPurchase, m_ObjRootExchange, m_ObjRootVIP,
        m_ObjRootGiftbag, m_TrsHint;
    Ref<engine::Text> m_TxtHint;
};
} // namespace game
