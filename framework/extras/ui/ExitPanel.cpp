#include "framework/extras/ui/ExitPanel.h"

#include "engine/scene/Frame.h"

namespace game {
void ExitPanel::OnUIInit()
{
    m_OkButton->onClick.Add({this, [] { engine::Frame::RequestQuit(); }});
    m_CancelButton->onClick.Add({this, &ExitPanel::CloseSelfPanel});
}

void ExitPanel::OnPanelOpen() { OpenDependPanel(Panels::MaskPanel, -1); }

BackKeyCodeResult ExitPanel::OnBackKeyDown()
{
    CloseSelfPanel();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}
} // namespace game
