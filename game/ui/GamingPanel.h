#pragma once
#include "engine/ui/Button.h"
#include "framework/ui/AbstractPanel.h"
#include "game/ui/GamingPropertyItem.h"

namespace game {
// What stands over the world while the player walks in it.
class GamingPanel : public AbstractPanel {
    COMPONENT(GamingPanel, AbstractPanel, m_ItemCoins, m_ItemGems, m_ItemTickets, m_BtnSetting, m_ZoomItem)
public:
    // The pictures of its counters, where gains fly to; absent while nobody sees them.
    static Ref<SceneObject> trsFlyCoin();
    static Ref<SceneObject> trsFlyGem();
    static Ref<SceneObject> trsFlyTicket();
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(const Args& args) override;
private:
    void OnPackItemStack(const Args& args);
    void OnClickZoom();

    Ref<GamingPropertyItem> m_ItemCoins, m_ItemGems, m_ItemTickets;
    Ref<engine::Button> m_BtnSetting, m_ZoomItem;
};
} // namespace game
