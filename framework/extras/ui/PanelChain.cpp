#include "framework/extras/ui/PanelChain.h"

#include "framework/ui/UIMgr.h"

namespace game {
void PanelChain::Open(Key panel, Ref<AbstractPanel> master, Args args)
{
    for (const auto& step : m_Stack)
        step->Hide();
    m_Stack.push_back(std::make_unique<OpenAction>(panel, master, std::move(args)));
    m_Stack.back()->Show();
}

void PanelChain::SetParam(int step, Args args) { m_Stack.at(std::size_t(step))->SetParam(std::move(args)); }

void PanelChain::CloseTopPanel()
{
    if (m_Stack.empty())
        return;
    const std::unique_ptr<OpenAction> top = std::move(m_Stack.back());
    m_Stack.pop_back();
    top->Close();
    if (!m_Stack.empty())
        m_Stack.back()->Show();
}

void PanelChain::CloseRootPanel()
{
    if (rootPanel)
        UIMgr::S().ClosePanel(*rootPanel);
}

void PanelChain::OpenAction::Show()
{
    m_VisibleFlag = true;
    if (m_Panel && m_Panel->hasOpen()) // it may have closed meanwhile, and its view may be cached
        return m_Panel->SetCustomVisibleFlag(true);
    const Run<AbstractPanel&> opened(this, [this](AbstractPanel& panel) {
        m_Panel = panel;
        panel.SetCustomVisibleFlag(m_VisibleFlag); // it may be hidden by now
    });
    if (!m_hasMaster)
        UIMgr::S().OpenByKey(m_UIID, m_Args, PanelType::Auto, opened);
    else if (m_MasterPanel)
        UIMgr::S().OpenDependPanel(m_MasterPanel->panelID(), m_UIID, 1, m_Args, opened);
}

void PanelChain::OpenAction::Hide()
{
    m_VisibleFlag = false;
    if (m_Panel)
        m_Panel->SetCustomVisibleFlag(false);
}

void PanelChain::OpenAction::Close()
{
    if (m_hasMaster && m_MasterPanel)
        m_MasterPanel->CloseDependPanel(m_UIID);
    else if (m_Panel)
        UIMgr::S().ClosePanel(*m_Panel);
    else if (!m_hasMaster)
        UIMgr::S().ClosePanelAsUIID(m_UIID); // it hasn't opened yet
}
} // namespace game
