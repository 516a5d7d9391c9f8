#pragma once
#include <string>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
class GuideMissionRecord;

// A goal as shown to the player.
struct GoalDisplay {
    std::string icon, text, progress, reward;
    float share = 0; // how much of it is done
    bool isDone = false;
    bool isReady = false; // the player has the coins for the next purchase
};
GoalDisplay DisplayOf(const GuideMissionRecord& mission);

bool isReadyToSail(); // to the next island

// Comes first once the player is ready to sail, or has reached all goals: the next island; after the last one the town,
// then another duel.
GoalDisplay FallbackGoal();
void OpenFallbackGoal(); // opens the place or panel where the player can reach it

// A goal with its bar, on the main screen and in the list of goals.
class GoalView : public Component {
    COMPONENT(GoalView, Component, m_Card, m_ImgIcon, m_TxtDes, m_ImgFill, m_TxtProcess, m_TxtReward)
protected:
    void ShowGoal(const GoalDisplay& display);
    bool hasGoal() const { return !m_text.empty(); }

    Ref<engine::Image> m_Card, m_ImgIcon, m_ImgFill;
    Ref<engine::Text> m_TxtDes, m_TxtProcess, m_TxtReward;
private:
    std::string m_text; // of the goal that is shown
};

// The card on the main screen: always one goal within reach. A tap leads there.
class GamingPanel_Mission : public GoalView {
    COMPONENT(GamingPanel_Mission, GoalView, m_BtnMission, m_BtnList, m_Arrow)
protected:
    void OnCreate() override;
private:
    void UpdateUI();
    void ShowNext();
    void OnClick();
    void AnimateArrow(bool isReady);

    Ref<engine::Button> m_BtnMission, m_BtnList; // the second one opens the list of goals
    Ref<SceneObject> m_Arrow;
    engine::Tween m_arrowTween;
};

// Progress towards the next building that upgrades unlock.
class GamingPanel_Process : public Component {
    COMPONENT(GamingPanel_Process, Component, m_ImgIcon, m_TxtProcess, m_ImgFill)
protected:
    void OnCreate() override;
private:
    void OnProcessUpdate();

    Ref<engine::Image> m_ImgIcon, m_ImgFill;
    Ref<engine::Text> m_TxtProcess;
};
} // namespace game
