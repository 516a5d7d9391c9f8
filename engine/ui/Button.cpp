#include "engine/ui/Button.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TextLayout.h"

namespace engine {
static void PressIn(RectTransform& rect, float depth)
{
    rect.zoom = 1 - 0.04f * depth;
    rect.shift = {0, -4 * depth};
}

void Button::OnPointerDown()
{
    if (m_isInteractable)
        if (RectTransform* const rect = RectTransform::Of(object()))
            PressIn(*rect, 1);
}

void Button::OnPointerUp()
{
    if (RectTransform* const rect = RectTransform::Of(object()); rect && rect->zoom < 1)
        Animate(*rect, 1, 0, 0.1f, [rect](float depth) { PressIn(*rect, depth); }).Unscaled();
}

void Button::OnPointerClick()
{
    if (m_isInteractable)
        onClick();
}

void Button::SetInteractable(bool interactable)
{
    m_isInteractable = interactable;
    ShowState();
}

void Button::OnEnable() { ShowState(); }

void Button::OnDisable()
{
    OnPointerUp(); // a disabled component won't receive this event
}

void Button::ShowState()
{
    const Ref<Graphic> graphic = object().Find<Graphic>();
    if (!graphic)
        return;
    if (m_isInteractable)
        graphic->shownColor.reset();
    else
        graphic->shownColor =
            graphic->isTextBackground() ? ColorNamed("off") : graphic->color() * Color(0.6f, 0.6f, 0.6f, 0.8f);
}
} // namespace engine
