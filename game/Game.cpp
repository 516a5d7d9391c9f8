#include "game/Game.h"

#include "framework/core/Core.h"
#include "framework/data/Data.h"
#include "framework/ui/FrameworkUi.h"

namespace game {
void RegisterGame()
{
    RegisterCoreTypes();
    RegisterDataTypes();
    RegisterFrameworkUiTypes();
}

void StartGame(const StartOptions&) { RegisterGame(); }
} // namespace game
