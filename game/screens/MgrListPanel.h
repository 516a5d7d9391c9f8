#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/goals/LineGroup.h"
#include "game/ids/Ids.h"

namespace game {
// A manager in the list: level and progress, or a silhouette until hired.
class MgrListItem : public Component {
    COMPONENT(MgrListItem, Component, m_ImgIcon, m_ImgIconG, m_TxtName, m_BtnUp, m_TxtLvl, m_TxtProgress, m_ImgFill,
              m_ObjRootUnlock, m_ObjRootLock, m_ObjTagNew, m_ObjTagUpable)
public:
    void SetInfo(const TDManagerConf& manager);
protected:
    void OnCreate() override;
private:
    void SetDynamicInfo();
    void OnClick();

    Ref<engine::Image> m_ImgIcon, m_ImgIconG, m_ImgFill;
    Ref<engine::Text> m_TxtName, m_TxtLvl, m_TxtProgress;
    Ref<engine::Button> m_BtnUp;
    Ref<SceneObject> m_ObjRootUnlock, m_ObjRootLock, m_ObjTagNew, m_ObjTagUpable;
    BuildingId m_id{};
};

class MgrListGroup : public LineGroup {
    COMPONENT(MgrListGroup, LineGroup)
protected:
    void Fill(const SceneObject& item, const TDManagerConf& building, const TDManagerConf* next) override;
};

class MgrListPanel : public DialogPanel {
    COMPONENT(MgrListPanel, DialogPanel, m_BtnMore, m_BtnStats, m_Groups)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
private:
    Ref<engine::Button> m_BtnMore, m_BtnStats;
    std::vector<Ref<MgrListGroup>> m_Groups;
};
} // namespace game
