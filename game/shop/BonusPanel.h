#pragma once
#include <span>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/shop/CoinReward.h"

namespace game {
// A gift of coins, multiplied depending on where a swinging arrow stops. Stopping it costs an ad; without one the
// player gets nothing.
class BonusPanel : public DialogPanel {
    COMPONENT(BonusPanel, DialogPanel, m_TxtReward, m_BtnBoost, m_BtnCancel, m_TrsArrowCenter, m_AngleRange)
public:
    // Returns the multiplier. zones: outer edges in degrees from the centre, widest first.
    static int RateAt(float angle, std::span<const float> zones);
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
    void OnClickClose() override; // gives up the gift
private:
    void Swing();
    void OnClickBoost();
    Routine StopAndShowAd();

    Ref<engine::Text> m_TxtReward;
    Ref<engine::Button> m_BtnBoost, m_BtnCancel;
    Ref<SceneObject> m_TrsArrowCenter;
    std::vector<float> m_AngleRange{51, 38, 24, 9.5f};
    CoinReward m_Reward;
    engine::Tween m_Swinging;
    bool m_Rewarded = false; // the arrow has been stopped, or the reward has been paid
};

// The player's first gift, without the arrow.
class BonusGuidePanel : public DialogPanel {
    COMPONENT(BonusGuidePanel, DialogPanel, m_TxtCoin, m_BtnClaim, m_Reward)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
    void OnClickClose() override; // takes the reward
private:
    Ref<engine::Text> m_TxtCoin;
    Ref<engine::Button> m_BtnClaim;
    int m_Reward = 40;
    CoinReward m_Coins;
};
} // namespace game
