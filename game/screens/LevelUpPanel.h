#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/shop/CoinReward.h"

namespace game {
// The reward for a full star, which then starts the next level: the simple amount, or more for gems or an ad.
class LevelUpPanel : public DialogPanel {
    COMPONENT(LevelUpPanel, DialogPanel, m_Star, m_TxtLv, m_BtnGetRewardGem, m_BtnGetRewardAd, m_TxtReward,
              m_TxtRewrdGem, m_TxtRewardAd)
public:
    BackKeyCodeResult OnBackKeyDown() override { return BackKeyCodeResult::PROCESS_AND_BLOCK; } // players must choose
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
    void OnClose() override;
    void OnClickClose() override;
private:
    void ShowExtraOffers(bool isWanted); // shows or hides the offers for gems or an ad
    void DelaySimpleReward();            // shows its button later
    void ShowStar();
    void OnClickGem();
    void OnClickAd();

    Ref<SceneObject> m_Star;
    Vec2 m_simplePlace{0}; // position when shown next to the other offers
    Ref<engine::Text> m_TxtLv, m_TxtReward, m_TxtRewrdGem, m_TxtRewardAd;
    Ref<engine::Button> m_BtnGetRewardGem, m_BtnGetRewardAd;
    CoinReward m_Reward;
};
} // namespace game
