#include "framework/ui/DialogPanel.h"

#include "framework/data/AudioMgr.h"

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
    OpenDependPanel(Panels::MaskPanel, -1);
    if (!s_OpenSound.empty())
        AudioMgr::S().PlaySoundSingleton(s_OpenSound); // once, even if several open together
}

BackKeyCodeResult DialogPanel::OnBackKeyDown()
{
    OnClickClose();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}
} // namespace game
