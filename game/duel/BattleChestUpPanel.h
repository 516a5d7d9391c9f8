#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
struct TDBattleChestConf;

// Better chests: what they hold now and at the next level, and the way there. That takes tokens first, and then time.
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
    void UpdateChestInfo();                                                        // every second, too
    void ShowChances(const TDBattleChestConf& now, const TDBattleChestConf* next); // none: now is the best

    Ref<SceneObject> m_ObjReady, m_ObjRunning; // one of them is seen
    Ref<engine::Button> m_BtnUpgrade, m_BtnBoostAd, m_BtnBoostGem;
    Ref<engine::Image> m_ImgFill;
    Ref<engine::Text> m_TxtNeed, m_TxtTimeLeft, m_TxtGemCost, m_TxtLevel, m_TxtLevelNext;
    std::vector<Ref<engine::Text>> m_TxtQualityRatio, m_TxtNextQualityRatio;
    double m_lastTap = 0; // on Improve or Finish now
};
} // namespace game
