#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/ids/panels/Upgrades.h"
#include "game/records/EmployeeData.h"

namespace game {
// Details of one manager, and a preview of the next level.
class MgrManagePanel : public PanelOf<Panels::MgrManagePanel, DialogPanel> {
    COMPONENT(MgrManagePanel, DialogPanel, m_Bg, m_BtnUp, m_ImgIcon, m_TxtName, m_TxtDesc, m_ImgBuild, m_TxtLvl,
              m_TxtProgress, m_ImgFillProgress, m_TxtCur, m_TxtNext, m_ObjNext)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(Ref<ManagerInfoRecorder> manager) override;
private:
    void SetDynamicInfo();
    void ShowGain(const Ref<engine::Text>& gain, std::string_view caption, int level) const;
    void OnClickUp();

    Ref<engine::RectTransform> m_Bg;
    Ref<engine::Button> m_BtnUp;
    Ref<engine::Image> m_ImgIcon, m_ImgBuild, m_ImgFillProgress;
    Ref<engine::Text> m_TxtName, m_TxtDesc, m_TxtLvl, m_TxtProgress, m_TxtCur, m_TxtNext;
    Ref<SceneObject> m_ObjNext;
    Ref<ManagerInfoRecorder> m_Data;
};
} // namespace game
