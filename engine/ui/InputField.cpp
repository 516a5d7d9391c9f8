#include "engine/ui/InputField.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/platform/Keys.h"
#include "engine/platform/Pointer.h"
#include "engine/ui/Text.h"

namespace engine {
void InputField::OnCreate()
{
    if (label)
        label->isRich = false; // brackets that a player types aren't tags
    Show();
}

void InputField::OnDisable()
{
    if (isFocused())
        s_focused = nullptr;
}

void InputField::OnPointerClick()
{
    s_focused = *this;
    Show();
}

void InputField::SetText(std::string text)
{
    const std::u32string codes = ToCodes(text);
    std::string kept =
        int(codes.size()) > limit ? ToUtf8(std::u32string_view(codes).substr(0, std::size_t(limit))) : std::move(text);
    if (kept == m_text)
        return;
    m_text = std::move(kept);
    Show();
    onChange();
}

void InputField::Show()
{
    m_hasCaret = isFocused() && std::fmod(Clock::unscaled(), 1) < 0.5;
    if (label)
        label->SetText(m_text + (m_hasCaret ? "|" : ""));
    if (hint)
        hint->SetActive(m_text.empty() && !isFocused());
}

void InputField::OnFrame(float)
{
    if (!isFocused())
        return;
    if (const std::string typed = Keys::typed(); !typed.empty())
        SetText(m_text + typed);
    if (Keys::wentDown(Keys::Backspace) && !m_text.empty()) {
        std::u32string codes = ToCodes(m_text);
        codes.pop_back();
        SetText(ToUtf8(codes));
    }
    const bool isDone = Keys::wentDown(Keys::Return);
    bool isLeft = Pointer::Get().isPressed;
    for (Ref<SceneObject> touched = Touch::widget(); isLeft && touched; touched = touched->parent())
        isLeft = touched.get() != &object();
    if (isDone || isLeft)
        s_focused = nullptr;
    Show();
    if (isDone)
        onSubmit();
}
} // namespace engine
