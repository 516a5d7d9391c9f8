#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/shop/CoinReward.h"

namespace game {
// The reward for a full star, which then becomes the next one: simple, or more for gems or an advert.
class LevelUpPanel : public DialogPanel {
    COMPONENT(LevelUpPanel, DialogPanel, m_Star, m_TxtLv, m_BtnGetRewardGem, m_BtnGetRewardAd, m_TxtReward,
              m_TxtRewrdGem, m_TxtRewardAd)
public:
    BackKeyCodeResult OnBackKeyDown() override { return BackKeyCodeResult::PROCESS_AND_BLOCK; } // one must choose
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
    void OnClose() override;
    void OnClickClose() override;
private:
    bool hasAll() const;
    void OfferMore(bool isWanted); // for gems, or an advert
    void DelayShow();              // of the simple reward
    void ShowStar();
    void OnClickGem();
    void OnClickAd();

    Ref<SceneObject> m_Star;
    Vec2 m_simplePlace{0}; // beside the others
    Ref<engine::Text> m_TxtLv, m_TxtReward, m_TxtRewrdGem, m_TxtRewardAd;
    Ref<engine::Button> m_BtnGetRewardGem, m_BtnGetRewardAd;
    CoinReward m_Reward;
};
} // namespace game
