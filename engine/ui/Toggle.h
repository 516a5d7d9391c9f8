#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/PointerHandler.h"

namespace engine {
class ToggleGroup;

// A switch. Its node "mark" is visible while it is on.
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

// Keeps at most one of the toggles below it on.
class ToggleGroup : public Component {
    COMPONENT(ToggleGroup, Component, allowsNone)
public:
    bool allowsNone = false; // whether a tap may switch off the one that is on

    Ref<Toggle> chosen() const; // the first one that is on, or null
};
} // namespace engine
