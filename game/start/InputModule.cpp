#include "game/start/InputModule.h"

#include "engine/platform/Keys.h"
#include "framework/core/EventSystem.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/FloatMessage.h"
#include "framework/ui/UIMgr.h"
#include "game/ids/events/People.h"
#include "game/ids/panels/Goals.h"

namespace game {
using engine::Keys;

void InputModule::OnCreate()
{
    m_KeyCodeTracker.SetDefaultProcessListener({this, &InputModule::ShowBackKeydownTips});
    m_KeyboardInputter.RegisterKeyCodeMonitor(Keys::F5, {}, [] { Send(Events::OnPlayerRide, false); });
    m_KeyboardInputter.RegisterKeyCodeMonitor(Keys::F6, {}, [] { UIMgr::S().OpenPanel(Panels::PromotionVipPanel); });
}

void InputModule::OnLateFrame(float)
{
    m_KeyboardInputter.LateUpdate();
    m_KeyCodeTracker.LateUpdate();
}

void InputModule::ShowBackKeydownTips() { FloatMessage::S().ShowMsg(TDLanguageTable::Get("PressAgaintoQuit")); }
} // namespace game
