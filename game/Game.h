#pragma once

namespace game {
struct StartOptions {
    bool skipsTutorial = false;
};

void RegisterGame();    // every class that content may name. Twice is harmless
void StartGame(const StartOptions& options = {}); // once, before the first frame
} // namespace game
