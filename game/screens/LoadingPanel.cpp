#include "game/screens/LoadingPanel.h"

#include "engine/tween/Tween.h"
#include "game/ids/events/Unhandled.h"
#include "game/ids/events/World.h"

namespace game {
static constexpr float SECONDS = 0.5f;

void LoadingPanel::OnOpen()
{
    RegisterEvent(Events::OnSceneLoaded, [this] { OnSceneLoaded(); });
    ScaleTo(m_TrsMask, 1, SECONDS).With(engine::Ease::Linear);
}

void LoadingPanel::OnPanelShowBegin() { SendEvent(Events::OnStartLoading); }

void LoadingPanel::OnSceneLoaded()
{
    ScaleTo(m_TrsMask, 0, SECONDS).With(engine::Ease::Linear).Then({this, [this] { HideSelfWithAnim(); }});
}

void LoadingPanel::OnPanelHideComplete()
{
    CloseSelfPanel();
    SendEvent(Events::OnEndLoading);
}
} // namespace game
