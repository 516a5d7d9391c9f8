#pragma once
#include "framework/core/EventSystem.h"
#include "game/ids/events/Guide.h"
#include "game/records/PlayerInfoMgr.h"

namespace game {
// Whoever sells an upgrade shows the tutorial its button: a lesson that waits for just this one lights it. Absent: there is
// none that the player could press.
inline void ShowButtonToGuide(UpgradeId upgrade, const Ref<SceneObject>& button)
{
    if (PlayerInfoMgr::data().guideData.handUpgrade != upgrade)
        return;
    Send(Events::OnSetHighlightUI, button);
    Send(Events::OnSetGuideButton, button);
}
} // namespace game
