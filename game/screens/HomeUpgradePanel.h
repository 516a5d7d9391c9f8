#pragma once
#include "game/screens/UpgradePanel.h"

namespace game {
// A skill with a mark for each level: those that he has are filled.
class HomeUpgradePanelItem : public UpgradePanelItem {
    COMPONENT(HomeUpgradePanelItem, UpgradePanelItem, m_LstImgLvParent, m_LstImgLv)
public:
    void ShowUpgradeInfo() override;
private:
    void AddMark();

    std::vector<Ref<engine::RectTransform>> m_LstImgLvParent;
    std::vector<Ref<SceneObject>> m_LstImgLv;
};

// What the player himself can get better at: his load, his speed and his tools.
class HomeUpgradePanel : public UpgradeListPanel {
    COMPONENT(HomeUpgradePanel, UpgradeListPanel)
protected:
    void OnPanelOpen() override;
};
} // namespace game
