#include "game/screens/LogoPanel.h"

#include "engine/ui/UiTweens.h"

namespace game {
void LogoPanel::OnPanelOpen(const Args& args)
{
    m_ImgFill->SetFill(0);
    FillTo(m_ImgFill, 0.6f, m_ShowTime);
    args.Call(0)({});
}

void LogoPanel::HidePanel(Run<> gone)
{
    constexpr float SECONDS = 0.4f; // who waits for a bar that is only for show waits for nothing
    FillTo(m_ImgFill, 1, SECONDS).Then({this, [this, gone] {
                                            CloseSelfPanel();
                                            gone();
                                        }});
}
} // namespace game
