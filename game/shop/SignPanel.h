#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// The type of a daily gift.
enum class SignRewardType { Gem, Coin, MgrTicket };

struct SignItemConf {
    SignRewardType rewardType{};
    Asset<engine::Sprite> icon;
    std::string rewardDes;  // coins: a language key
    std::string rewardInfo; // number of gems, coins as a multiple of the income ratio, or a shop product id
    RECORD(SignItemConf, rewardType, icon, rewardDes, rewardInfo)
};

struct SignItemSO {
    std::vector<SignItemConf> rewardConf; // one per day
    RECORD(SignItemSO, rewardConf)
};

class SignPanelItem : public Component {
    COMPONENT(SignPanelItem, Component, m_TxtDays, m_ImgCur, m_BtnSign, m_GoSigned, m_ImgIcon, m_TxtValue)
public:
    void SetInfo(int day, const SignItemConf& reward);
protected:
    void OnCreate() override;
private:
    Ref<engine::Text> m_TxtDays, m_TxtValue;
    Ref<SceneObject> m_ImgCur, m_GoSigned;
    Ref<engine::Button> m_BtnSign;
    Ref<engine::Image> m_ImgIcon;
};

// The calendar of daily gifts. BonusMgr pays out the claimed ones.
class SignPanel : public DialogPanel {
    COMPONENT(SignPanel, DialogPanel, m_BtnClaim, m_TxtClaim, m_SignItems)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
    void OnPanelHideComplete() override;
    void OnFrame(float seconds) override;
private:
    void UpdateItems();

    Ref<engine::Button> m_BtnClaim;
    Ref<engine::Text> m_TxtClaim;
    std::vector<Ref<SignPanelItem>> m_SignItems;
    bool m_isHidden = false; // while the reward panel is shown
};
} // namespace game
