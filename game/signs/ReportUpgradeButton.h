#pragma once
#include "framework/core/EventSystem.h"
#include "game/ids/events/Guide.h"
#include "game/records/PlayerInfoMgr.h"

namespace game {
// Call when the button of an upgrade is shown or changes: a lesson that waits for this upgrade highlights it. Null:
// there is no button that the player could press.
inline void ReportUpgradeButton(UpgradeId upgrade, const Ref<SceneObject>& button)
{
    if (PlayerInfoMgr::data().guideData.handUpgrade != upgrade)
        return;
    Send(Events::OnSetHighlightUI, button);
    Send(Events::OnSetGuideButton, button);
}
} // namespace game
