#include "game/Game.h"

#include "framework/core/Core.h"
#include "framework/data/Data.h"

namespace game {
void RegisterGame()
{
    RegisterCoreTypes();
    RegisterDataTypes();
}

void StartGame(const StartOptions&) { RegisterGame(); }
} // namespace game
