#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/PointerHandler.h"

namespace engine {
// Sinks in while it is pressed. Emits onClick if the finger is still on it when released.
class Button : public Component, public PointerHandler {
    COMPONENT(Button, Component, m_isInteractable)
public:
    Signal<> onClick;

    // Adds the component for the template key "button". Code above the engine may replace it to add its own kind.
    static inline Button& (*s_Add)(SceneObject& node) = [](SceneObject& node) -> Button& { return node.Add<Button>(); };

    // A button that isn't interactable is grey. A disabled component takes no taps either, but looks unchanged.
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
