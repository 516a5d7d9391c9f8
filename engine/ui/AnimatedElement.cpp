#include "engine/ui/AnimatedElement.h"

#include <algorithm>

#include "engine/ui/RectTransform.h"

namespace engine {
static std::vector<Ref<AnimatedElement>>& Known()
{
    static auto& known = *new std::vector<Ref<AnimatedElement>>;
    return known;
}

void AnimatedElement::Initialise()
{
    std::vector<Ref<AnimatedElement>>& known = Known();
    if (std::ranges::find(known, Ref(*this)) != known.end())
        return;
    std::erase_if(known, [](const Ref<AnimatedElement>& element) { return !element; }); // returned to a pool
    known.emplace_back(*this);
    if (elementName.empty())
        elementName = object().name();
    if (std::exchange(m_state, State::Shown) != State::Shown) // a pooled object may have been returned while hidden
        Pose(1);
    if (startsHidden)
        HideAtOnce();
}

void AnimatedElement::OnCreate() { Initialise(); }

void AnimatedElement::OnStart()
{
    if (!animatesAtStart)
        return;
    HideAtOnce();
    Show();
}

void AnimatedElement::OnDestroy() { std::erase(Known(), Ref<AnimatedElement>(*this)); }

void AnimatedElement::Pose(float share)
{
    m_share = share;
    RectTransform& rect = object().FindOrAdd<RectTransform>();
    rect.opacity = std::clamp(share * 2, 0.0f, 1.0f);
    rect.zoom = from + (1 - from) * share;
}

void AnimatedElement::Show()
{
    if (!isVisible())
        Play(State::Showing, 1, showSeconds, Ease::OutBack);
}

void AnimatedElement::Hide()
{
    if (isVisible())
        Play(State::Hiding, 0, hideSeconds, Ease::InQuad);
}

void AnimatedElement::HideAtOnce()
{
    m_tween.Kill();
    m_state = State::Hidden;
    Pose(0);
}

void AnimatedElement::Play(State state, float to, float seconds, Ease ease)
{
    Initialise();
    m_tween.Kill();
    m_state = state;
    object().FindOrAdd<RectTransform>().swallowsTouches = state == State::Hiding;
    (state == State::Showing ? onShowStart : onHideStart)();
    if (m_state != state) // a listener has called Show or Hide
        return;
    if (seconds <= 0) {
        Pose(to);
        return Finish();
    }
    m_tween = Animate(*this, m_share, to, seconds, [this](float share) { Pose(share); });
    m_tween.With(ease).Unscaled().Then({this, &AnimatedElement::Finish});
}

void AnimatedElement::Finish()
{
    const bool isShown = m_state == State::Showing;
    m_state = isShown ? State::Shown : State::Hidden;
    (isShown ? onShowFinish : onHideFinish)();
}

template <class Call> static void ForEach(std::string_view name, std::string_view category, Call call)
{
    const std::vector<Ref<AnimatedElement>> known = Known(); // a copy, since listeners may add or destroy elements
    for (const Ref<AnimatedElement>& element : known)
        if (element && element->elementName == name && element->category == category)
            call(*element);
}

void ShowElements(std::string_view name, std::string_view category)
{
    ForEach(name, category, [](AnimatedElement& element) { element.Show(); });
}
void HideElements(std::string_view name, std::string_view category)
{
    ForEach(name, category, [](AnimatedElement& element) { element.Hide(); });
}
} // namespace engine
