#pragma once
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// Offers more chests: for an ad, a few times a day, or for gems.
class BattleGetChestPanel : public DialogPanel {
    COMPONENT(BattleGetChestPanel, DialogPanel, m_BtnAdGet, m_BtnGemGet, m_TxtAdLeft, m_TxtAdReward, m_TxtGemReward,
              m_TxtGemCost)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
private:
    void OnClickAdGet();
    void OnClickGemGet();
    void OnBattleChestCountUpdate(int won);

    Ref<engine::Button> m_BtnAdGet, m_BtnGemGet;
    Ref<engine::Text> m_TxtAdLeft, m_TxtAdReward, m_TxtGemReward, m_TxtGemCost;
};
} // namespace game
