#pragma once
#include <span>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/shop/CoinReward.h"

namespace game {
// A gift whose coins grow by where a swinging arrow stops. An advert stops it; without one the player takes them as they
// are.
class BonusPanel : public DialogPanel {
    COMPONENT(BonusPanel, DialogPanel, m_TxtReward, m_TxtCancel, m_BtnBoost, m_BtnCancel, m_TrsArrowCenter,
              m_AngleRange)
public:
    // The zones' outer edges in degrees from the middle, the widest first.
    static int RateAt(float angle, std::span<const float> zones);
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
    void OnClickClose() override; // takes what stands there
private:
    void Swing();
    void OnClickBoost();
    Routine StopAndAsk();

    Ref<engine::Text> m_TxtReward, m_TxtCancel;
    Ref<engine::Button> m_BtnBoost, m_BtnCancel;
    Ref<SceneObject> m_TrsArrowCenter;
    std::vector<float> m_AngleRange{51, 38, 24, 9.5f};
    CoinReward m_Reward;
    engine::Tween m_Swinging;
    bool m_Rewarded = false; // the arrow has just been stopped, or he has been paid
};

// The first gift is simple.
class BonusGuidePanel : public DialogPanel {
    COMPONENT(BonusGuidePanel, DialogPanel, m_TxtCoin, m_BtnClaim, m_Reward)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
    void OnClickClose() override; // takes it
private:
    Ref<engine::Text> m_TxtCoin;
    Ref<engine::Button> m_BtnClaim;
    int m_Reward = 40;
    CoinReward m_Coins;
};
} // namespace game
