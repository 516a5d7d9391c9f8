#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "framework/ui/AutoTranslation.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// The settings dialog. A toggle's mark means "off".
class SettingPanel : public DialogPanel {
    COMPONENT(SettingPanel, DialogPanel, m_BtnLanguage, m_BtnLogger, m_BtnGive, m_BtnOpen, m_BtnFeedBack, m_BtnPrivary,
              m_BtnUsrPolicy, m_TogSound, m_TogMusic, m_TogBuzz, m_TxtVersion, m_TxtUserId)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
private:
    static void RemoveRow(SceneObject& row);
    void OnClickLogger();

    Ref<engine::Button> m_BtnLanguage, m_BtnLogger, m_BtnGive, m_BtnOpen, m_BtnFeedBack, m_BtnPrivary, m_BtnUsrPolicy;
    Ref<engine::Toggle> m_TogSound, m_TogMusic, m_TogBuzz;
    Ref<engine::Text> m_TxtVersion;
    Ref<AutoTranslation> m_TxtUserId;
    int m_LoggerShowCount = 0; // taps on the hidden button since the panel was opened
};
} // namespace game
