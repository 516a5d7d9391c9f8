#include "game/core/ApplicationMgr.h"

#include "engine/platform/Window.h"
#include "game/core/GameMgr.h"
#include "game/core/StartSteps.h"

namespace game {
void ApplicationMgr::InitThirdLibConfig()
{
    constexpr int WIDEST = 720; // pixels that even a slow device can fill
    if (engine::Window::width() > WIDEST)
        engine::Window::SetRenderScale(0.7f);
    StartSteps::Run(StartStep::Services);
}

void ApplicationMgr::StartGame() { GameMgr::S().InitGameMgr(); }
} // namespace game
