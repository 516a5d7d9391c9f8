#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
struct TDBattleChestConf;

// Upgrades the chests, and shows their contents now and at the next level. An upgrade costs tokens, and then takes
// time.
class BattleChestUpPanel : public DialogPanel {
    COMPONENT(BattleChestUpPanel, DialogPanel, m_ObjReady, m_BtnUpgrade, m_TxtNeed, m_ObjRunning, m_ImgFill,
              m_TxtTimeLeft, m_BtnBoostAd, m_BtnBoostGem, m_TxtGemCost, m_TxtLevel, m_TxtLevelNext, m_TxtQualityRatio,
              m_TxtNextQualityRatio)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
private:
    void OnClickUpgrade();
    void OnClickBoostGem();
    void UpdateChestInfo();                                                        // also runs every second
    void ShowChances(const TDBattleChestConf& now, const TDBattleChestConf* next); // next is null at the best level

    Ref<SceneObject> m_ObjReady, m_ObjRunning; // only one of them is visible
    Ref<engine::Button> m_BtnUpgrade, m_BtnBoostAd, m_BtnBoostGem;
    Ref<engine::Image> m_ImgFill;
    Ref<engine::Text> m_TxtNeed, m_TxtTimeLeft, m_TxtGemCost, m_TxtLevel, m_TxtLevelNext;
    std::vector<Ref<engine::Text>> m_TxtQualityRatio, m_TxtNextQualityRatio;
    double m_lastTap = 0; // on Improve or Finish now
};
} // namespace game
