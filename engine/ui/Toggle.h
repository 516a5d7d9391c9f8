#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/Pointing.h"

namespace engine {
class ToggleGroup;

// A switch. Its node "mark" is seen while it is on.
class Toggle : public Component, public PointerHandler {
    COMPONENT(Toggle, Component, m_isOn, m_isInteractable, mark)
public:
    Signal<bool> onChange;
    Maybe<SceneObject> mark;

    bool isOn() const { return m_isOn; }
    void SetOn(bool on); // calls onChange, as a tap does
    bool isInteractable() const { return m_isInteractable; }
    void SetInteractable(bool interactable) { m_isInteractable = interactable; }

    void OnPointerClick() override;
protected:
    void OnCreate() override;
private:
    bool m_isOn = false, m_isInteractable = true;
};

// Of all toggles below it one at most is on.
class ToggleGroup : public Component {
    COMPONENT(ToggleGroup, Component, allowsNone)
public:
    bool allowsNone = false; // may the one that is on be switched off by a tap?

    Ref<Toggle> chosen() const; // the first that is on; absent when there is none
};
} // namespace engine
