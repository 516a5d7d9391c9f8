#include "framework/ui/MaskPanel.h"

#include "engine/scene/Frame.h"
#include "engine/ui/UiTweens.h"

namespace game {
void MaskPanel::OnUIInit() { m_OriginColor = m_BgImage->color(); }

void MaskPanel::OnOpen() { m_BgImage->SetAlpha(0); }

void MaskPanel::OnParamUpdate() { FadeTo(m_BgImage, m_OriginColor.a, 0.2f).Unscaled(); }
void MaskPanel::Vanish() { FadeTo(m_BgImage, 0, 0.15f).Unscaled(); } // as quickly as dialogs leave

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
