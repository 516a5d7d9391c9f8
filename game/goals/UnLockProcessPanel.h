#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/ids/panels/Goals.h"

namespace game {
// Presents a building that upgrades have unlocked.
class UnLockProcessPanel : public PanelOf<Panels::UnLockProcessPanel, DialogPanel> {
    COMPONENT(UnLockProcessPanel, DialogPanel, m_ImgIcon, m_TxtDes, m_Facts, m_TxtEmpCount, m_TxtIncome)
protected:
    void OnPanelOpen(BuildingId building) override;
    void OnPanelHideComplete() override;
private:
    Ref<engine::Image> m_ImgIcon;
    Ref<engine::Text> m_TxtDes, m_TxtEmpCount, m_TxtIncome;
    Ref<SceneObject> m_Facts; // for stores and workshops only
};
} // namespace game
