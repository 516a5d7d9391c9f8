#include "framework/ui/DialogPanel.h"

namespace game {
void DialogPanel::PrepareView()
{
    AbstractAnimPanel::PrepareView();
    if (m_BtnClose)
        m_BtnClose->onClick.Add({this, &DialogPanel::OnClickClose});
}

void DialogPanel::ShowView()
{
    AbstractAnimPanel::ShowView();
    OpenDependPanel(EngineUI::MaskPanel, -1);
}

BackKeyCodeResult DialogPanel::OnBackKeyDown()
{
    OnClickClose();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}
} // namespace game
