#include "framework/extras/ui/TransitionPanel.h"

#include "engine/ui/UiTweens.h"
#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIMgr.h"

namespace game {
void ITransitionAction::PrepareTransition(TransitionPanel& panel) { panel.OnTransitionPrepareFinish(); }
void ITransitionAction::TransitionIn(TransitionPanel& panel, const Ref<AbstractPanel>&)
{
    panel.OnTransitionInFinish();
}
void ITransitionAction::TransitionOut(TransitionPanel& panel, const Ref<AbstractPanel>&)
{
    panel.OnTransitionOutFinish();
}

void TransitionParam::Open() const { UIMgr::S().OpenTopPanel(Panels::ColorFadeTransition, *this); }

void TransitionPanel::OnPanelOpen(std::optional<TransitionParam> param)
{
    if (!param)
        return CloseSelfPanel();
    m_OpenParam = std::move(*param);
    action().PrepareTransition(*this);
}

void TransitionPanel::OnTransitionPrepareFinish()
{
    if (action().transitionSameTime())
        LoadNextPanel();
    else
        action().TransitionIn(*this, m_OpenParam.prePanel);
}

void TransitionPanel::OnTransitionInFinish()
{
    if (m_OpenParam.needClosePrePanel && m_OpenParam.prePanel)
        UIMgr::S().ClosePanel(*m_OpenParam.prePanel);
    if (!action().transitionSameTime())
        LoadNextPanel();
}

void TransitionPanel::LoadNextPanel()
{
    m_NextPanelResLoader = ResLoader::Allocate("SwitchAnimPanel");
    if (const UIData* const next = UIDataTable::Get(m_OpenParam.nextPanelUIID)) {
        m_NextPanelResLoader->Add2Load(next->shortName());
        if (next->prepare) // held until the panel is open, which then finds everything loaded
            m_NextPanelDynamicRes = next->prepare(m_OpenParam.args);
    }
    m_NextPanelResLoader->LoadAsync({this, &TransitionPanel::OpenNextPanel});
}

void TransitionPanel::OpenNextPanel()
{
    const int next = m_OpenParam.nextPanelUIID;
    if (next >= 0)
        UIMgr::S().OpenByKey(next, m_OpenParam.args, PanelType::Auto,
                             {this, [this](AbstractPanel& panel) { OnNextPanelOpen(panel); }});
    if (UIMgr::S().FindTopPanel({next}, true) < 0)
        OnNextPanelOpen(nullptr); // it can't be opened: uncover the screen again
}

void TransitionPanel::OnNextPanelOpen(Ref<AbstractPanel> panel)
{
    m_NextPanel = panel;
    action().OnNextPanelReady();
    if (action().transitionSameTime())
        action().TransitionIn(*this, m_OpenParam.prePanel);
    action().TransitionOut(*this, panel);
}

void TransitionPanel::OnTransitionOutFinish()
{
    if (m_NextPanel)
        m_NextPanel->OnTransitionFinish(1);
    CloseSelfPanel();
}

void TransitionPanel::OnClose()
{
    action().OnTransitionDestroy();
    m_OpenParam = {};
    m_NextPanel = nullptr;
    m_NextPanelResLoader = nullptr;
    m_NextPanelDynamicRes = nullptr;
}

void ColorFadeTransition::TransitionIn(TransitionPanel& panel, const Ref<AbstractPanel>&)
{
    m_FadeImage->SetAlpha(0);
    FadeTo(m_FadeImage, 1, m_FadeInDuration).Then({&panel, &TransitionPanel::OnTransitionInFinish});
}

void ColorFadeTransition::TransitionOut(TransitionPanel& panel, const Ref<AbstractPanel>&)
{
    FadeTo(m_FadeImage, 0, m_FadeOutDuration)
        .After(m_FadeOutDelayTime)
        .Then({&panel, &TransitionPanel::OnTransitionOutFinish});
}
} // namespace game
