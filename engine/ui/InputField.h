#pragma once
#include <string>

#include "engine/base/Callback.h"
#include "engine/ui/PointerHandler.h"

namespace engine {
class Text;

// A single-line text field. A tap starts typing, Return or a tap elsewhere ends it. Its node "label" shows the text,
// "hint" is visible while there is none.
class InputField : public Component, public PointerHandler {
    COMPONENT(InputField, Component, m_text, limit, label, hint)
public:
    int limit = 200; // letters
    Ref<Text> label;
    Maybe<SceneObject> hint;
    Signal<> onChange, onSubmit; // onSubmit: with Return

    const std::string& text() const { return m_text; }
    void SetText(std::string text);
    bool isFocused() const { return s_focused == Ref<InputField>(const_cast<InputField&>(*this)); }
    static bool isAnyFocused() { return bool(s_focused); } // keys are text input then

    void OnPointerClick() override;
protected:
    void OnCreate() override;
    void OnDisable() override;
    void OnFrame(float seconds) override;
private:
    void Show();

    std::string m_text;
    bool m_hasCaret = false;
    static inline Ref<InputField> s_focused;
};
} // namespace engine
