#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "framework/ui/AbstractPanel.h"
#include "game/goals/GoalView.h"
#include "game/goals/GuideMissionMgr.h"
#include "game/ids/panels/Goals.h"

namespace game {
// One goal of the list. A tap leads there.
class GuideMissionPanel_Item : public GoalView {
    COMPONENT(GuideMissionPanel_Item, GoalView, m_ImgComplete)
public:
    void SetInfo(const Ref<GuideMissionRecord>& mission); // null hides the item
    void ShowFallbackGoal();                              // when all others are reached
    const Ref<GuideMissionRecord>& mission() const { return m_CurRecord; }
private:
    Ref<SceneObject> m_ImgComplete;
    Ref<GuideMissionRecord> m_CurRecord;
};

// The card that celebrates a reached goal: it slides in, strikes out the text, and lets the reward fly to the counters.
class GuideMissionPanel_Complete : public Component {
    COMPONENT(GuideMissionPanel_Complete, Component, m_ImgTips, m_ImgIcon, m_TxtDes, m_LstLines, m_TransReward,
              m_ImgReward, m_TxtReward)
public:
    void Show(const GuideMissionRecord& mission);
private:
    void FlyReward(bool isGem) const;

    Ref<SceneObject> m_ImgTips, m_TransReward;
    Ref<engine::Image> m_ImgIcon, m_ImgReward;
    Ref<engine::Text> m_TxtDes, m_TxtReward;
    std::vector<Ref<engine::Image>> m_LstLines;
};

// Goals at the edge of the screen: the list of the next ones, or one being celebrated. Closes when neither is visible.
class GuideMissionPanel : public PanelOf<Panels::GuideMissionPanel, AbstractPanel> {
    COMPONENT(GuideMissionPanel, AbstractPanel, m_MissionLst, m_MissionComplete, m_Items, m_BtnClose)
public:
    bool closesOnBackKey() const override { return m_IsListShown; }
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(std::optional<int> mission) override;
    void OnFrame(float seconds) override;
private:
    void ShowList();
    void HideList();
    void Celebrate(int mission);
    void UpdateItems();
    void CloseWhenEmpty();

    Ref<engine::RectTransform> m_MissionLst;
    Ref<GuideMissionPanel_Complete> m_MissionComplete;
    std::vector<Ref<GuideMissionPanel_Item>> m_Items;
    Ref<engine::Button> m_BtnClose;
    bool m_IsListShown = false, m_IsCardShown = false;
    bool m_IsOverIsland = false; // when the list was opened
    bool m_wasCardDue = false;   // whether a card was due when the list was opened
    bool m_isWalking = false;
};
} // namespace game
