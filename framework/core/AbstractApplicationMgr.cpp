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

// The second event lets save documents write what the listeners of the first have settled, whatever became of those.
static void SendInTwoSteps(EngineEventID first, EngineEventID second, bool state)
{
    Guard(engine::EnumName(first), [&] { Send(first, state); });
    Send(second, state);
}

void ApplicationBase::OnFocus(bool hasFocus)
{
    SendInTwoSteps(EngineEventID::OnApplicationFocusChange, EngineEventID::OnAfterApplicationFocusChange, hasFocus);
}

void ApplicationBase::OnPause(bool isPaused)
{
    SendInTwoSteps(EngineEventID::OnApplicationPauseChange, EngineEventID::OnAfterApplicationPauseChange, isPaused);
}

void ApplicationBase::OnQuit()
{
    Send(EngineEventID::OnApplicationQuit);
    ThreadMgr::S().Stop();
}
} // namespace game
