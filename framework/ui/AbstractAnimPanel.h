#pragma once
#include "engine/ui/AnimatedElement.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// A panel that is shown and hidden with a short animation.
class AbstractAnimPanel : public AbstractPanel {
    COMPONENT(AbstractAnimPanel, AbstractPanel)
public:
    void HideSelfWithAnim(); // disables touches at once; OnPanelHideComplete is always called, in a later frame

    // Animate parts of the view separately, by the name of their elements. A later call replaces the earlier callback.
    void ShowSubElements(std::string_view name, Run<> finished = {});
    void HideSubElements(std::string_view name, Run<> finished = {});
protected:
    virtual void OnPanelShowBegin() {}
    virtual void OnPanelShowComplete() {}
    virtual void OnPanelHideBegin() {}
    virtual void OnPanelHideComplete() {} // usually calls CloseSelfPanel()
    void PrepareView() override;
    void ShowView() override;

    // Each is called once, at the next such event.
    Run<> m_OnShowBeginListener, m_OnShowCompletedListener, m_OnHideBeginListener, m_OnHideCompletedListener;
private:
    void FadeOutMask();
    std::vector<Ref<engine::AnimatedElement>> SubElements(std::string_view name) const;
};
} // namespace game
