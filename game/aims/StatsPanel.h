#pragma once
#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/ids/Ids.h"

namespace game {
struct TDManagerConf;

// One building: its helpers, its coins a minute and what its manager adds. A tap shows its upgrades.
class StatsPanelItem : public Component {
    COMPONENT(StatsPanelItem, Component, m_Card, m_ImgIcon, m_TxtName, m_Facts, m_TxtEmpCount, m_TxtIncome, m_TxtMgrEff,
              m_TxtClosed, m_ImgLineRight)
public:
    void DoInit(const TDManagerConf& building, const TDManagerConf* next); // next: the one after it in its line
private:
    void ShowFacts(BuildingId building);

    Ref<engine::Image> m_Card, m_ImgIcon, m_ImgLineRight; // the line leads to the next one
    Ref<engine::Text> m_TxtName, m_TxtEmpCount, m_TxtIncome, m_TxtMgrEff, m_TxtClosed;
    Ref<SceneObject> m_Facts;
};

// A line of production.
class StatsPanelGroup : public Component {
    COMPONENT(StatsPanelGroup, Component, m_TxtTitle, m_TrsGroupRoot, m_ItemBase)
public:
    void SetLine(int line);
private:
    Ref<engine::Text> m_TxtTitle;
    Ref<SceneObject> m_TrsGroupRoot;
    Asset<engine::Template> m_ItemBase;
};

class StatsPanel : public DialogPanel {
    COMPONENT(StatsPanel, DialogPanel, m_Groups)
protected:
    void OnPanelOpen(const Args& args) override;
private:
    std::vector<Ref<StatsPanelGroup>> m_Groups;
};
} // namespace game
