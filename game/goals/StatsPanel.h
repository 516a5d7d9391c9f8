#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/goals/LineGroup.h"
#include "game/ids/Ids.h"

namespace game {
// One building: its helpers, its estimated income and what its manager adds. A tap shows its upgrades.
class StatsPanelItem : public Component {
    COMPONENT(StatsPanelItem, Component, m_Card, m_ImgIcon, m_TxtName, m_Facts, m_TxtEmpCount, m_TxtIncome, m_TxtMgrEff,
              m_ImgLineRight)
public:
    void Show(const TDManagerConf& building, const TDManagerConf* next); // next: the one after it in its line
protected:
    void OnCreate() override;
private:
    BuildingId m_building{};
    Ref<engine::Image> m_Card, m_ImgIcon, m_ImgLineRight; // the line leads to the next one
    Ref<engine::Text> m_TxtName, m_TxtEmpCount, m_TxtIncome, m_TxtMgrEff;
    Ref<engine::RectTransform> m_Facts;
};

class StatsPanelGroup : public LineGroup {
    COMPONENT(StatsPanelGroup, LineGroup)
protected:
    void Fill(const SceneObject& item, const TDManagerConf& building, const TDManagerConf* next) override;
};

class StatsPanel : public DialogPanel {
    COMPONENT(StatsPanel, DialogPanel, m_Groups, m_List)
protected:
    void OnOpen() override;
    void OnPanelOpen() override;
    void OnFrame(float seconds) override;
private:
    void ShowLines();
    void FitRows();

    Ref<engine::RectTransform> m_List;
    std::vector<Ref<StatsPanelGroup>> m_Groups;
    float m_height = 0; // of the list, when the rows were last sized
};
} // namespace game
