#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/duel/BattleRewardItem.h"
#include "game/ids/panels/Duel.h"

namespace game {
struct TDBattleLevelConf;

// The result of a duel. The prize has already been paid; an ad pays it once more.
class BattleSettlePanel : public PanelOf<Panels::BattleSettlePanel, DialogPanel> {
    COMPONENT(BattleSettlePanel, DialogPanel, m_ObjRootWin, m_ObjRootLose, m_ItemGem, m_ItemChest, m_BtnDouble,
              m_ImgLeft, m_TxtLeft, m_TxtWait)
protected:
    void OnUIInit() override;
    void OnPanelOpen(bool hasWon, int stage, float rockLeft) override;
    void OnClickClose() override;
    void OnPanelHideComplete() override;
private:
    void OnClickDouble();

    Ref<SceneObject> m_ObjRootWin, m_ObjRootLose;
    Ref<BattleRewardItem> m_ItemGem, m_ItemChest;
    Ref<engine::Button> m_BtnDouble;
    Ref<engine::Image> m_ImgLeft;           // of the rock
    Ref<engine::Text> m_TxtLeft, m_TxtWait; // the second one counts unopened chests
    const TDBattleLevelConf* m_LevelConf = nullptr;
    int m_Prizes = 0; // how often it has been paid
};
} // namespace game
