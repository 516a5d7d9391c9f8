#include "framework/ui/AbstractAnimPanel.h"

#include "framework/core/Log.h"
#include "framework/ui/MaskPanel.h"
#include "framework/ui/UIMgr.h"

namespace game {
using engine::AnimatedElement;

void AbstractAnimPanel::PrepareView()
{
    AnimatedElement& own = object().FindOrAdd<AnimatedElement>();
    own.elementName = uiName();
    const auto follow = [this](Signal<>& moment, const char* what, void (AbstractAnimPanel::*hook)(),
                               Run<> AbstractAnimPanel::*listener) {
        moment.Add({this, [this, what, hook, listener] {
                        Log::i("{0} {1}", uiName(), what);
                        (this->*hook)();
                        std::exchange(this->*listener, {})();
                    }});
    };
    follow(own.onShowStart, "show in", &AbstractAnimPanel::OnPanelShowBegin, &AbstractAnimPanel::m_OnShowBeginListener);
    follow(own.onShowFinish, "end in", &AbstractAnimPanel::OnPanelShowComplete,
           &AbstractAnimPanel::m_OnShowCompletedListener);
    follow(own.onHideStart, "show out", &AbstractAnimPanel::OnPanelHideBegin,
           &AbstractAnimPanel::m_OnHideBeginListener);
    own.onHideStart.Add({this, &AbstractAnimPanel::FadeOutMask});
    follow(own.onHideFinish, "end out", &AbstractAnimPanel::OnPanelHideComplete,
           &AbstractAnimPanel::m_OnHideCompletedListener);
    for (const Ref<AnimatedElement>& element : object().FindAllBelow<AnimatedElement>()) {
        element->startsHidden = true; // its OnCreate runs later
        element->animatesAtStart = false;
        element->Initialise();
        element->HideAtOnce();
    }
}

// Fades out the mask, unless another dialog still needs it.
void AbstractAnimPanel::FadeOutMask()
{
    const auto mask = UIMgr::S().FindPanel<MaskPanel>(EngineUI::MaskPanel);
    if (mask && UIMgr::S().isOpenOnlyFor(panelID(), EngineUI::MaskPanel))
        mask->FadeOut();
}

void AbstractAnimPanel::ShowView() { engine::ShowElements(uiName()); }
void AbstractAnimPanel::HideSelfWithAnim() { engine::HideElements(uiName()); }

std::vector<Ref<AnimatedElement>> AbstractAnimPanel::SubElements(std::string_view name) const
{
    std::vector<Ref<AnimatedElement>> elements = object().FindAllBelow<AnimatedElement>();
    std::erase_if(elements,
                  [&](const auto& element) { return element->elementName != name || &element->object() == &object(); });
    return elements;
}

void AbstractAnimPanel::ShowSubElements(std::string_view name, Run<> finished)
{
    for (const Ref<AnimatedElement>& element : SubElements(name)) {
        element->onShowFinish.Clear();
        element->onShowFinish.Add(finished);
        element->Show();
    }
}

void AbstractAnimPanel::HideSubElements(std::string_view name, Run<> finished)
{
    for (const Ref<AnimatedElement>& element : SubElements(name)) {
        element->onHideFinish.Clear();
        element->onHideFinish.Add(finished);
        element->Hide();
    }
}
} // namespace game
