#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/Pointing.h"

namespace engine {
// Gives way under the finger and calls when it is let go on it.
class Button : public Component, public PointerHandler {
    COMPONENT(Button, Component, m_isInteractable)
public:
    Signal<> onClick;

    // What "button": true of a template adds; those above the engine may have a kind of their own.
    static inline Button& (*s_Add)(SceneObject& node) = [](SceneObject& node) -> Button& { return node.Add<Button>(); };

    // One that can't be pressed is grey. A disabled component takes no taps either, but looks as before.
    bool isInteractable() const { return m_isInteractable; }
    void SetInteractable(bool interactable);

    void OnPointerDown() override;
    void OnPointerUp() override;
    void OnPointerClick() override;
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void ShowState();

    bool m_isInteractable = true;
};
} // namespace engine
