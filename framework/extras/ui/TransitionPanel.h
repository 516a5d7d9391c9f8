#pragma once
#include <memory>

#include "engine/ui/Graphic.h"
#include "framework/data/ResLoader.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
class TransitionPanel;

// A transition between two panels. Each step calls the TransitionPanel when it has finished; the defaults do this
// immediately.
struct ITransitionAction {
    virtual ~ITransitionAction() = default;
    virtual bool transitionSameTime() const { return false; } // both panels are open during the transition
    virtual void PrepareTransition(TransitionPanel& panel);
    virtual void TransitionIn(TransitionPanel& panel, const Ref<AbstractPanel>& from);
    virtual void TransitionOut(TransitionPanel& panel, const Ref<AbstractPanel>& to);
    virtual void OnNextPanelReady() {}
    virtual void OnTransitionDestroy() {}
};

struct TransitionParam {
    Ref<AbstractPanel> prePanel;
    int nextPanelUIID = -1; // -1: only the animation
    bool needClosePrePanel = false;
    Args args;                                 // for the next panel
    std::shared_ptr<ITransitionAction> action; // none: the panel's own

    void Open() const; // on top of everything; by default, it fades through a colour
};

// Covers the screen, loads the next panel, changes to it and uncovers the screen again.
class TransitionPanel : public PanelOf<Panels::ColorFadeTransition, AbstractPanel>, public ITransitionAction {
    COMPONENT(TransitionPanel, AbstractPanel)
public:
    void OnTransitionPrepareFinish();
    void OnTransitionInFinish();
    void OnTransitionOutFinish();
protected:
    void OnPanelOpen(std::optional<TransitionParam> param) override;
    void OnClose() override;
private:
    ITransitionAction& action() { return m_OpenParam.action ? *m_OpenParam.action : *this; }
    void LoadNextPanel();
    void OpenNextPanel();
    void OnNextPanelOpen(Ref<AbstractPanel> panel);

    TransitionParam m_OpenParam;
    Pooled<ResLoader> m_NextPanelResLoader, m_NextPanelDynamicRes;
    Ref<AbstractPanel> m_NextPanel;
};

class ColorFadeTransition : public TransitionPanel {
    COMPONENT(ColorFadeTransition, TransitionPanel, m_FadeImage, m_FadeInDuration, m_FadeOutDelayTime,
              m_FadeOutDuration)
public:
    void TransitionIn(TransitionPanel& panel, const Ref<AbstractPanel>& from) override;
    void TransitionOut(TransitionPanel& panel, const Ref<AbstractPanel>& to) override;
private:
    Ref<engine::Graphic> m_FadeImage;
    float m_FadeInDuration = 0.3f, m_FadeOutDelayTime = 0, m_FadeOutDuration = 0.3f;
};
} // namespace game
