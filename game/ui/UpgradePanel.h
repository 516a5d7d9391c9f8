#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
class AbstractUpgradeHandler;

// One upgrade in a list: what it is, what it gives, and the button that buys the next level.
class UpgradePanelItem : public Component {
    COMPONENT(UpgradePanelItem, Component, m_Icon, m_TxtLv, m_TxtName, m_TxtDesc, m_TxtCost, m_BtnUpgrade, m_AdLock)
public:
    Run<bool> onUpgraded; // was it for an advert?

    void SetInfo(int upgrade);
    void ShowUpgradeInfo();
protected:
    void OnCreate() override;
private:
    std::string GetPriceText() const;
    void OnClickUpgrade();

    Ref<engine::Image> m_Icon;
    Ref<engine::Text> m_TxtLv, m_TxtName, m_TxtDesc, m_TxtCost;
    Ref<engine::Button> m_BtnUpgrade;
    Ref<AbstractUpgradeHandler> m_Handler;
    float m_AdLock = 5;    // seconds without another free one
    bool m_IsFree = false; // offered for an advert
};

// A house's upgrades. Opened with [a list of them, the building].
class UpgradePanel : public AbstractAnimPanel {
    COMPONENT(UpgradePanel, AbstractAnimPanel, m_Bg, m_ListView, m_Items, m_TxtSrcName, m_BtnClose)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
    void OnClose() override;
private:
    void OnUpgradeItems();

    Ref<engine::RectTransform> m_Bg, m_ListView;
    std::vector<Ref<UpgradePanelItem>> m_Items;
    Ref<engine::Text> m_TxtSrcName;
    Ref<engine::Button> m_BtnClose;
    bool m_HasPaid = false, m_HasSeenAd = false; // in this opening
};
} // namespace game
