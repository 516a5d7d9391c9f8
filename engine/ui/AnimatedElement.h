#pragma once
#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {
// Shows and hides a view with a short animation, either directly or by the element's name. Each Hide ends with
// onHideFinish, even without an animation and in a paused world. The view takes no touches from Hide until the next
// Show.
class AnimatedElement : public Component {
    COMPONENT(AnimatedElement, Component, elementName, category, startsHidden, animatesAtStart, showSeconds,
              hideSeconds, from)
public:
    static constexpr const char* UNCATEGORIZED = "Uncategorized";

    std::string elementName; // "": the name of its object
    std::string category = UNCATEGORIZED;
    bool startsHidden = false, animatesAtStart = false;
    float showSeconds = 0.25f, hideSeconds = 0.15f;
    float from = 0.85f; // initial scale when it appears; 1: only fades
    Signal<> onShowStart, onShowFinish, onHideStart, onHideFinish;

    void Initialise(); // hides it immediately if startsHidden; repeated calls are harmless
    bool isVisible() const { return m_state == State::Showing || m_state == State::Shown; }
    void Show();       // no-op while it is visible or appearing
    void Hide();       // no-op while it is hidden or disappearing
    void HideAtOnce(); // without an animation or signals
protected:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;
private:
    enum class State { Shown, Hidden, Showing, Hiding };
    void Pose(float share); // 0 hidden, 1 shown
    void Play(State state, float to, float seconds, Ease ease);
    void Finish();

    State m_state = State::Shown;
    float m_share = 1;
    Tween m_tween;
};

void ShowElements(std::string_view name, std::string_view category = AnimatedElement::UNCATEGORIZED);
void HideElements(std::string_view name, std::string_view category = AnimatedElement::UNCATEGORIZED);
} // namespace engine
