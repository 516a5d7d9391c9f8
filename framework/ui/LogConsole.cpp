#include "framework/ui/LogConsole.h"

#include "engine/scene/Template.h"
#include "framework/core/DebugLogger.h"
#include "framework/ui/UIMgr.h"

namespace game {
void LogConsole::ShowWhenWanted()
{
    static Ref<SceneObject> s_console;
    if (s_console || !DebugLogger::isThere() || !DebugLogger::S().openSwitch)
        return;
    s_console = engine::Instantiate(engine::Assets::Load<engine::Template>("LogConsole"),
                                    UIMgr::S().uiRoot().rootCanvas()->object());
    s_console->Find<engine::Canvas>()->hasOwnOrder = true;
    s_console->Find<engine::Canvas>()->SetOrder(UIRoot::GM_PANEL_INDEX);
}

void LogConsole::OnCreate()
{
    m_BtnSwitch->onClick.Add({this, [] { DebugLogger::S().visible = !DebugLogger::S().visible; }});
    m_BtnClear->onClick.Add({this, [] { DebugLogger::S().ClearLines(); }});
}

void LogConsole::OnFrame(float)
{
    const DebugLogger& log = DebugLogger::S();
    if (!log.openSwitch)
        return object().Destroy();
    m_Window->SetActive(log.visible);
    if (!log.visible)
        return;
    std::string text;
    for (auto line = log.lines().rbegin(); line != log.lines().rend(); ++line) // the newest is never out of the window
        text += *line + "\n";
    if (text == m_TxtLines->text())
        return;
    m_TxtLines->SetText(std::move(text));
    engine::RectTransform& all = m_TxtLines->rect();
    const float width = all.size().x;
    all.SetAnchors({0, 1}, {0, 1});
    all.SetPivot({0, 1});
    all.SetSize({width, m_TxtLines->wantedSize(width).y});
}
} // namespace game
