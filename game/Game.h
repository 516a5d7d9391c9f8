#pragma once

namespace game {
void RegisterGame();    // every class that content may name. Twice is harmless
void StartGame();       // once, before the first frame
} // namespace game
