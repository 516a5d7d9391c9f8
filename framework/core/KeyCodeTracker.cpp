#include "framework/core/KeyCodeTracker.h"

#include <utility>

#include "engine/platform/Device.h"
#include "engine/platform/Keys.h"
#include "engine/scene/Frame.h"
#include "framework/core/EventSystem.h"

namespace game {
void KeyCodeTracker::LateUpdate()
{
    if (engine::Keys::wentDown(engine::Keys::Escape))
        ProcessKeyDown();
}

void KeyCodeTracker::ProcessKeyDown()
{
    m_BackKeyDownInfo.Reset();
    Send(Events::BackKeyDown, Ref(m_BackKeyDownInfo));
    if (m_BackKeyDownInfo.IsProcess())
        return;
    if (const double first = std::exchange(m_PressTime, -1);
        first >= 0 && !engine::Device::isBrowser()) { // a web page is left through the browser
        if (Clock::real() - first <= QUIT_SECONDS)
            engine::Frame::RequestQuit();
        return; // too late: the next press counts as the first
    }
    m_PressTime = Clock::real();
    m_DefaultProcessListener();
}
} // namespace game
