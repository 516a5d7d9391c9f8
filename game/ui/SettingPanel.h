#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
// The player's switches. A mark means that something is off.
class SettingPanel : public AbstractAnimPanel {
    COMPONENT(SettingPanel, AbstractAnimPanel, m_BtnClose, m_TogSound, m_TogMusic, m_TogBuzz, m_TxtVersion)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    Ref<engine::Button> m_BtnClose;
    Ref<engine::Toggle> m_TogSound, m_TogMusic, m_TogBuzz;
    Ref<engine::Text> m_TxtVersion;
};
} // namespace game
