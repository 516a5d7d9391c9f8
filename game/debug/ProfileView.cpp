#include "game/debug/ProfileView.h"

#include "engine/scene/Profile.h"
#include "framework/ui/LogConsole.h"

namespace game {
void ProfileView::Toggle()
{
    static Ref<SceneObject> s_view;
    if (s_view)
        return s_view->Destroy();
    s_view = ShowDeveloperScreen("ProfileView");
}

void ProfileView::OnCreate() { engine::Profile::Begin(); }

void ProfileView::OnFrame(float)
{
    constexpr int LINES = 10;
    if (Clock::real() - m_Since < 1)
        return;
    m_Since = Clock::real();
    m_TxtDearest->SetText(engine::Profile::MostExpensive(LINES));
    engine::Profile::Begin();
}
} // namespace game
