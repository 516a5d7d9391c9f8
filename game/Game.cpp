#include "game/Game.h"

namespace game {
void RegisterGame() {}

void StartGame() { RegisterGame(); }
} // namespace game
