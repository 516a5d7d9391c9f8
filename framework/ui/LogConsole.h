#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// Shows the last errors over everything else, once the log's switch is on: a small button opens and closes the window.
class LogConsole : public Component {
    COMPONENT(LogConsole, Component, m_BtnSwitch, m_Window, m_TxtLines, m_BtnClear)
public:
    static void ShowWhenWanted(); // every frame
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    Ref<engine::Button> m_BtnSwitch, m_BtnClear;
    Ref<SceneObject> m_Window;
    Ref<engine::Text> m_TxtLines;
};
} // namespace game
