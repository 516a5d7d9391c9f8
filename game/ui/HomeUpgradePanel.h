#pragma once
#include "game/ui/UpgradePanel.h"

namespace game {
// What the player himself can get better at: his load, his speed and his tools.
class HomeUpgradePanel : public AbstractAnimPanel {
    COMPONENT(HomeUpgradePanel, AbstractAnimPanel, m_Items, m_BtnClose)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    void OnUpgradeItems();

    std::vector<Ref<UpgradePanelItem>> m_Items;
    Ref<engine::Button> m_BtnClose;
};
} // namespace game
