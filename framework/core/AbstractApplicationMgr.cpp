#include "framework/core/AbstractApplicationMgr.h"

#include "framework/core/ThreadMgr.h"

namespace game {
void ApplicationBase::StartApp()
{
    if (initLanguage)
        initLanguage();
    InitThirdLibConfig();
    InitAppEnvironment();
    StartGame();
}

// The second event is meant for saving what the listeners of the first have settled. It is sent even if they fail.
static void SendInTwoSteps(const Event<bool>& first, const Event<bool>& second, bool state)
{
    Guard(first.key.text(), [&] { Send(first, state); });
    Send(second, state);
}

void ApplicationBase::OnFocus(bool hasFocus)
{
    SendInTwoSteps(Events::OnApplicationFocusChange, Events::OnAfterApplicationFocusChange, hasFocus);
}

void ApplicationBase::OnPause(bool isPaused)
{
    SendInTwoSteps(Events::OnApplicationPauseChange, Events::OnAfterApplicationPauseChange, isPaused);
}

void ApplicationBase::OnQuit()
{
    Send(Events::OnApplicationQuit);
    ThreadMgr::S().Stop();
}
} // namespace game
