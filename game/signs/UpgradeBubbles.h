#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ids/Ids.h"
#include "game/signs/WorldBubble.h"
#include "game/upgrades/Purchase.h"

namespace game {
class AbstractUpgradeHandler;

// A button over a building that buys the next level of an upgrade. It is updated when the player's coins change.
class NewUpgradeBubble : public WorldSign {
    COMPONENT(NewUpgradeBubble, WorldSign, m_Root, m_BtnUpgrade, m_ImgBtn, m_ImgTail, m_TxtPrice, m_TxtLv, m_TransHand,
              m_IsWorker)
public:
    void Show(SignOwner owner, Vec3 position, float height, BuildingId building, UpgradeId upgrade);
    void Highlight(bool isOn); // with a hand, for a player who looks for it
    void Hide();
    SignKind kind() const override { return SignKind::Offer; }
    bool isShown() const override { return m_isShown && m_owner.isAlive(); }
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
    virtual void UpdateInfo();
    virtual void ClickUpgrade();

    void Appear(SignOwner owner, BuildingId building, Vec3 position, float height);
    void ShowButton(std::string_view picture, bool isOffered); // grey if it isn't offered
    void ShowPrice(std::string_view picture, bool mayBeFree);  // mayBeFree: for an ad, if the player can't pay

    Ref<SceneObject> m_Root, m_TransHand; // the hand taps while the tutorial sends the player here
    Ref<engine::Button> m_BtnUpgrade;
    Ref<engine::Image> m_ImgBtn, m_ImgTail; // the optional tail has the button's colour
    Ref<engine::Text> m_TxtPrice, m_TxtLv;
    Ref<AbstractUpgradeHandler> m_Handler; // the upgrade that is offered now
private:
    void OnChange();
    void ShowHand();

    bool m_IsWorker = false; // it hires workers, and shows "+1" instead of its level
    SignOwner m_owner;
    BuildingId m_building{};
    bool m_isShown = false, m_isHighlighted = false;
    AdOffer m_ad;
};

// The button of a factory: after every few levels of speed, it offers the next worker first.
class FactoryUpBubble : public NewUpgradeBubble {
    COMPONENT(FactoryUpBubble, NewUpgradeBubble, m_ObjProgress, m_ImgFill, m_TxtDes, m_UpLevelStep)
public:
    void Show(SignOwner owner, Vec3 position, float height, BuildingId building, UpgradeId speedUpgrade,
              UpgradeId workerUpgrade);
protected:
    void UpdateInfo() override;
    void ClickUpgrade() override;
private:
    bool isWorkerDue() const;
    void OpenHiring() const;

    Ref<SceneObject> m_ObjProgress;
    Ref<engine::Image> m_ImgFill;
    Ref<engine::Text> m_TxtDes;
    Ref<AbstractUpgradeHandler> m_HandlerEff, m_HandlerCountUp;
    int m_UpLevelStep = 5;
    bool m_wasWorkerDue = false;
};

// A building's sign that opens its upgrades when tapped. Next to its picture are the icons of those that the player can
// pay for.
class UpgradeEntry : public WorldBubble {
    COMPONENT(UpgradeEntry, WorldBubble, m_Click, m_Hints, m_TransHand)
public:
    void SetUpgrades(BuildingId building, std::vector<UpgradeId> upgrades);
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void ShowHints();
    void ShowHand();
    void Open() const;

    Ref<engine::Button> m_Click;
    std::vector<Ref<engine::Image>> m_Hints;
    Ref<SceneObject> m_TransHand; // for the tutorial's target, and for a truck bay's first upgrade if it is affordable
    BuildingId m_building{};
    std::vector<UpgradeId> m_upgrades;
};
} // namespace game
