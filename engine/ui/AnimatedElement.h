#pragma once
#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {
// Shows and hides a view with a short movement, by its own or by the element's name. Each hiding ends with
// onHideFinish, also without any movement and in a stopped world; until the next showing the view takes no touches.
class AnimatedElement : public Component {
    COMPONENT(AnimatedElement, Component, elementName, category, startsHidden, animatesAtStart, showSeconds,
              hideSeconds, from)
public:
    static constexpr const char* UNCATEGORIZED = "Uncategorized";

    std::string elementName; // "": as its object
    std::string category = UNCATEGORIZED;
    bool startsHidden = false, animatesAtStart = false;
    float showSeconds = 0.25f, hideSeconds = 0.15f;
    float from = 0.85f; // its size when it begins to appear; 1 only fades
    Signal<> onShowStart, onShowFinish, onHideStart, onHideFinish;

    void Initialise(); // hides it at once when it starts hidden; twice is harmless
    bool isVisible() const { return m_state == State::Showing || m_state == State::Shown; }
    void Show();       // nothing while it is seen or appearing
    void Hide();       // nothing while it is hidden or leaving
    void HideAtOnce(); // without a movement or a word
protected:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;
private:
    enum class State { Shown, Hidden, Showing, Hiding };
    void Pose(float share); // 0 hidden, 1 there
    void Play(State state, float to, float seconds, Ease ease);
    void Finish();

    State m_state = State::Shown;
    float m_share = 1;
    Tween m_tween;
};

void ShowElements(std::string_view name, std::string_view category = AnimatedElement::UNCATEGORIZED);
void HideElements(std::string_view name, std::string_view category = AnimatedElement::UNCATEGORIZED);
} // namespace engine
