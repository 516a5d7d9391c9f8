#include "framework/shelf/ui/TransitionPanel.h"

#include "engine/ui/UiTweens.h"
#include "framework/ui/UIMgr.h"

namespace game {
void TransitionParam::Open() const { UIMgr::S().OpenTopPanel(EngineUI::TransitionPanel, {*this}); }

void TransitionPanel::OnPanelOpen(const Args& args)
{
    if (!args.Holds<TransitionParam>(0))
        return CloseSelfPanel();
    m_OpenParam = args.Record<TransitionParam>(0);
    m_NextPanel = nullptr;
    TransitionIn();
}

void TransitionPanel::OnTransitionInFinish()
{
    if (m_OpenParam.needClosePrePanel && m_OpenParam.prePanel)
        UIMgr::S().ClosePanel(*m_OpenParam.prePanel);
    const int next = m_OpenParam.nextPanelUIID;
    if (next >= 0)
        UIMgr::S().OpenPanel(next, {this, &TransitionPanel::OnNextPanelOpen}, m_OpenParam.args);
    if (UIMgr::S().FindTopPanel({next}, true) < 0)
        TransitionOut(); // it can't be opened, and nobody may be left behind a covered screen
}

void TransitionPanel::OnNextPanelOpen(AbstractPanel& panel)
{
    m_NextPanel = panel;
    TransitionOut();
}

void TransitionPanel::OnTransitionOutFinish()
{
    if (m_NextPanel)
        m_NextPanel->OnTransitionFinish(1);
    CloseSelfPanel();
}

void ColorFadeTransition::TransitionIn()
{
    m_FadeImage->SetAlpha(0);
    FadeTo(m_FadeImage, 1, m_FadeInDuration).Then({this, [this] { OnTransitionInFinish(); }});
}

void ColorFadeTransition::TransitionOut()
{
    FadeTo(m_FadeImage, 0, m_FadeOutDuration).After(m_FadeOutDelayTime).Then({this, [this] {
                                                                                  OnTransitionOutFinish();
                                                                              }});
}
} // namespace game
