#include "game/core/ApplicationMgr.h"

#include "engine/platform/Window.h"
#include "game/core/FarmMgr.h"
#include "game/core/GameMgr.h"

namespace game {
void ApplicationMgr::InitThirdLibConfig()
{
    constexpr int WIDEST = 720; // pixels that even a slow device can fill
    if (engine::Window::width() > WIDEST)
        engine::Window::SetRenderScale(0.7f);
}

void ApplicationMgr::StartGame()
{
    FarmMgr::S().LoadAhead();
    GameMgr::S().InitGameMgr();
}
} // namespace game
