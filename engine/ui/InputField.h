#pragma once
#include <string>

#include "engine/base/Callback.h"
#include "engine/ui/Pointing.h"

namespace engine {
class Text;

// One line that a player writes. A tap on it begins, Return or a tap elsewhere ends. Its node "label" shows the text,
// "hint" is seen while there is none.
class InputField : public Component, public PointerHandler {
    COMPONENT(InputField, Component, m_text, limit, label, hint)
public:
    int limit = 200; // letters
    Ref<Text> label;
    Maybe<SceneObject> hint;
    Signal<> onChange, onSubmit; // submit: with Return

    const std::string& text() const { return m_text; }
    void SetText(std::string text);
    bool isWritten() const { return s_written == Ref<InputField>(const_cast<InputField&>(*this)); }
    static bool isAnyWritten() { return bool(s_written); } // then keys are letters

    void OnPointerClick() override;
protected:
    void OnCreate() override;
    void OnDisable() override;
    void OnFrame(float seconds) override;
private:
    void Show();

    std::string m_text;
    bool m_hasCaret = false;
    static inline Ref<InputField> s_written;
};
} // namespace engine
