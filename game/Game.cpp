#include "game/Game.h"

namespace game {
void StartGame() {}
} // namespace game
