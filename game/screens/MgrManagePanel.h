#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
class ManagerInfoRecorder;

// One manager, and his next level. Opened with [his record].
class MgrManagePanel : public DialogPanel {
    COMPONENT(MgrManagePanel, DialogPanel, m_BtnUp, m_ImgIcon, m_TxtName, m_TxtDesc, m_ImgBuild, m_TxtLvl,
              m_TxtProgress, m_ImgFillProgress, m_TxtCur, m_TxtNext, m_ObjNext)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(const Args& args) override;
private:
    void SetDynamicInfo();
    void OnClickUp();

    Ref<engine::Button> m_BtnUp;
    Ref<engine::Image> m_ImgIcon, m_ImgBuild, m_ImgFillProgress;
    Ref<engine::Text> m_TxtName, m_TxtDesc, m_TxtLvl, m_TxtProgress, m_TxtCur, m_TxtNext;
    Ref<SceneObject> m_ObjNext;
    Ref<ManagerInfoRecorder> m_Data;
};
} // namespace game
