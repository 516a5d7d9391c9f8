#pragma once
#include <string>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
class GuideMissionRecord;

// What the player reads of an aim.
struct Aim {
    std::string icon, text, progress, reward;
    float share = 0;
    bool isDone = false;
    bool isReady = false; // nothing is missing: he can go and do it
};
Aim AimOf(const GuideMissionRecord& mission);
Aim AimAfterMissions(); // to the next island; from the last one to the town, and then to one more duel
void LeadBeyondMissions();

// An aim with its bar, on the main screen and in the list of goals.
class AimView : public Component {
    COMPONENT(AimView, Component, m_Card, m_ImgIcon, m_TxtDes, m_ImgFill, m_TxtProcess, m_TxtReward)
protected:
    void ShowAim(const Aim& aim);
    bool hasAim() const { return !m_text.empty(); }

    Ref<engine::Image> m_Card, m_ImgIcon, m_ImgFill;
    Ref<engine::Text> m_TxtDes, m_TxtProcess, m_TxtReward;
private:
    std::string m_text; // of the aim that is shown
};

// The strip on the main screen: always one aim that can be reached now. A tap leads there.
class GamingPanel_Mission : public AimView {
    COMPONENT(GamingPanel_Mission, AimView, m_BtnMission, m_BtnList, m_Arrow)
protected:
    void OnCreate() override;
private:
    void UpdateUI();
    void ShowNext();
    void OnClick();
    void Nod(bool isReady);

    Ref<engine::Button> m_BtnMission, m_BtnList; // the second one shows the goals after it, too
    Ref<SceneObject> m_Arrow;
    engine::Tween m_nodding;
};

// How near the next building is that upgrades open.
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
