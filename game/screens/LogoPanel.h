#pragma once
#include "engine/ui/Image.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// Stands over everything while the game begins.
class LogoPanel : public AbstractPanel {
    COMPONENT(LogoPanel, AbstractPanel, m_ImgFill, m_ShowTime)
public:
    void HidePanel(Run<> gone);
protected:
    void OnPanelOpen(const Args& args) override; // a callback, told at once that the logo stands
private:
    Ref<engine::Image> m_ImgFill;
    float m_ShowTime = 2; // seconds to the larger part of the bar
};
} // namespace game
