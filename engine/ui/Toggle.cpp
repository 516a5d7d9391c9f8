/*
 * Keeps a toggle's state and its mark in step, and makes a toggle that goes on switch off the
 * others in its group.
 */
#include "engine/ui/Toggle.h"

namespace engine {
void Toggle::OnCreate()
{
    if (mark)
        mark->SetActive(m_isOn);
}

void Toggle::SetOn(bool on)
{
    if (on == m_isOn)
        return;
    m_isOn = on;
    if (mark)
        mark->SetActive(on);
    // Switching off looks for no group, so the nested SetOn(false) calls end after one level. The
    // others report their change before this toggle does.
    if (const Ref<ToggleGroup> group = on ? object().FindAbove<ToggleGroup>() : nullptr)
        for (const Ref<Toggle>& other : group->object().FindAllBelow<Toggle>())
            if (other.get() != this)
                other->SetOn(false);
    onChange(on);
}

void Toggle::OnPointerClick()
{
    const Ref<ToggleGroup> group = object().FindAbove<ToggleGroup>();
    if (m_isInteractable && !(m_isOn && group && !group->allowsNone))
        SetOn(!m_isOn);
}

Ref<Toggle> ToggleGroup::chosen() const
{
    for (const Ref<Toggle>& toggle : object().FindAllBelow<Toggle>())
        if (toggle->isOn() && toggle->isActive())
            return toggle;
    return nullptr;
}
} // namespace engine
