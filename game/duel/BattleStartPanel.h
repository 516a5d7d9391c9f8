#pragma once
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/duel/BattleRewardItem.h"
#include "game/ids/panels/Duel.h"

namespace game {
// Announces the stage and the prize of the next duel. Closing it leads back to the hub.
class BattleStartPanel : public PanelOf<Panels::BattleStartPanel, DialogPanel> {
    COMPONENT(BattleStartPanel, DialogPanel, m_BtnStart, m_TxtLevel, m_ItemGem, m_ItemChest)
protected:
    void OnUIInit() override;
    void OnPanelOpen(int stage) override;
    void OnClickClose() override;
private:
    void OnClickStart();

    Ref<engine::Button> m_BtnStart;
    Ref<engine::Text> m_TxtLevel;
    Ref<BattleRewardItem> m_ItemGem, m_ItemChest;
};
} // namespace game
