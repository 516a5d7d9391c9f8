#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
class HometownBuildingInfoRecorder;

// What a lane's next level brings and costs. Opened with [its record, is it to be built?].
class HometownUpgradePanel : public AbstractAnimPanel {
    COMPONENT(HometownUpgradePanel, AbstractAnimPanel, m_TxtTitle, m_TxtReward, m_TxtNeed, m_BtnClose, m_BtnUnlock,
              m_BtnUpgrade)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    void UpdatePanelInfo();
    void OnClickBuild();
    void OnClickUpgrade();

    Ref<engine::Text> m_TxtTitle, m_TxtReward, m_TxtNeed;
    Ref<engine::Button> m_BtnClose, m_BtnUnlock, m_BtnUpgrade;
    Ref<HometownBuildingInfoRecorder> m_Data;
    bool m_IsUnlock = false;
};
} // namespace game
