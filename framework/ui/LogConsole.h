#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "framework/Engine.h"

namespace game {
Ref<SceneObject> ShowOverAll(std::string_view screen); // one for developers, by the name of its template

// Shows the last errors over everything else, once the log's switch is on: a small button opens and closes the window.
class LogConsole : public Component {
    COMPONENT(LogConsole, Component, m_BtnSwitch, m_Window, m_TxtLines, m_BtnClear, m_TogCollapse, m_Command)
public:
    // Runs what a developer writes above the window, and answers him. Players have none, and see no such place.
    static inline std::string (*runCommand)(std::string_view) = nullptr;
    static void ShowWhenWanted(); // every frame
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    void Submit();

    Ref<engine::Button> m_BtnSwitch, m_BtnClear;
    Ref<SceneObject> m_Window;
    Ref<engine::Text> m_TxtLines;
    Ref<engine::Toggle> m_TogCollapse; // on: equal neighbours are one line
    Ref<engine::InputField> m_Command;
    std::string m_Answer;
};

// Where a window is taken to move it, or to pull its lower right corner.
class WindowGrip : public Component, public engine::DragHandler {
    COMPONENT(WindowGrip, Component, m_Window, m_IsCorner)
public:
    void OnDragBegin(Vec2 screen) override;
    void OnDrag(Vec2 screen) override;
private:
    Vec2 PlaceOf(Vec2 screen) const;

    Ref<engine::RectTransform> m_Window;
    bool m_IsCorner = false;
    Vec2 m_begin{0}, m_min{0}, m_max{0}, m_size{0}; // when it was taken
};
} // namespace game
