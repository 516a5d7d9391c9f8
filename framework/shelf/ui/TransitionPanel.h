#pragma once
#include "engine/ui/Graphic.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// How the screen goes from one panel to the next.
struct TransitionParam {
    Ref<AbstractPanel> prePanel;
    int nextPanelUIID = -1; // -1: only the movement
    bool needClosePrePanel = false;
    Args args; // for the next panel

    void Open() const; // through the TransitionPanel, above everything
};

// Covers the screen, changes panels behind it and uncovers it again. This one does so at once; others add a movement.
class TransitionPanel : public AbstractPanel {
    COMPONENT(TransitionPanel, AbstractPanel)
protected:
    void OnPanelOpen(const Args& args) override;
    virtual void TransitionIn() { OnTransitionInFinish(); }
    virtual void TransitionOut() { OnTransitionOutFinish(); }
    void OnTransitionInFinish();
    void OnTransitionOutFinish();
private:
    void OnNextPanelOpen(AbstractPanel& panel);

    TransitionParam m_OpenParam;
    Ref<AbstractPanel> m_NextPanel;
};

class ColorFadeTransition : public TransitionPanel {
    COMPONENT(ColorFadeTransition, TransitionPanel, m_FadeImage, m_FadeInDuration, m_FadeOutDelayTime,
              m_FadeOutDuration)
protected:
    void TransitionIn() override;
    void TransitionOut() override;
private:
    Ref<engine::Graphic> m_FadeImage;
    float m_FadeInDuration = 0.3f, m_FadeOutDelayTime = 0, m_FadeOutDuration = 0.3f;
};
} // namespace game
