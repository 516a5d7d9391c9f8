#pragma once
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/duel/BattleRewardItem.h"

namespace game {
// What the next duel is about. Opened with [its stage]; whoever closes it goes back to the hub.
class BattleStartPanel : public DialogPanel {
    COMPONENT(BattleStartPanel, DialogPanel, m_BtnStart, m_TxtLevel, m_ItemGem, m_ItemChest)
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnClickClose() override;
private:
    void OnClickStart();

    Ref<engine::Button> m_BtnStart;
    Ref<engine::Text> m_TxtLevel;
    Ref<BattleRewardItem> m_ItemGem, m_ItemChest;
};
} // namespace game
