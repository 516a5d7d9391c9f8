#pragma once
#include "engine/ui/AnimatedElement.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// A panel that pops in and leaves with a short movement.
class AbstractAnimPanel : public AbstractPanel {
    COMPONENT(AbstractAnimPanel, AbstractPanel)
public:
    void HideSelfWithAnim(); // it takes no touches from now on; OnPanelHideComplete always comes, in a later frame

    // Parts of the view that move by themselves, by their elements' name. A later request replaces an earlier callback.
    void ShowSubElements(std::string_view name, Run<> finished = {});
    void HideSubElements(std::string_view name, Run<> finished = {});
protected:
    virtual void OnPanelShowBegin() {}
    virtual void OnPanelShowComplete() {}
    virtual void OnPanelHideBegin() {}
    virtual void OnPanelHideComplete() {} // the usual answer is CloseSelfPanel()
    void PrepareView() override;
    void ShowView() override;

    // Each is called once, at the next such moment.
    Run<> m_OnShowBeginListener, m_OnShowCompletedListener, m_OnHideBeginListener, m_OnHideCompletedListener;
private:
    void Brighten();
    std::vector<Ref<engine::AnimatedElement>> SubElements(std::string_view name) const;
};
} // namespace game
