#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "framework/Engine.h"

namespace game {
Ref<SceneObject> ShowDeveloperScreen(std::string_view screen); // a developer screen, by the name of its template

// Shows the latest errors on top of everything while the log's openSwitch is on. A small button toggles the window.
class LogConsole : public Component {
    COMPONENT(LogConsole, Component, m_BtnSwitch, m_Window, m_TxtLines, m_BtnClear, m_TogCollapse, m_Command)
public:
    // Runs a command typed above the window and returns the answer. Null for players, which hides the input field.
    static inline std::string (*runCommand)(std::string_view) = nullptr;
    static void ShowIfEnabled(); // every frame
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    void Submit();

    Ref<engine::Button> m_BtnSwitch, m_BtnClear;
    Ref<SceneObject> m_Window;
    Ref<engine::Text> m_TxtLines;
    Ref<engine::Toggle> m_TogCollapse; // on: merges repeated lines
    Ref<engine::InputField> m_Command;
    std::string m_Answer;
};

// A handle that moves a window, or resizes it by its lower right corner.
class WindowGrip : public Component, public engine::DragHandler {
    COMPONENT(WindowGrip, Component, m_Window, m_IsCorner)
public:
    void OnDragBegin(Vec2 screen) override;
    void OnDrag(Vec2 screen) override;
private:
    Vec2 PlaceOf(Vec2 screen) const;

    Ref<engine::RectTransform> m_Window;
    bool m_IsCorner = false;
    Vec2 m_begin{0}, m_min{0}, m_max{0}, m_size{0}; // at the start of the drag
};
} // namespace game
