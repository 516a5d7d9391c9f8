#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {
struct StartOptions {
    bool skipsTutorial = false;
    std::string_view contentStamp; // that the pack must have; empty: any will do
};

void RegisterGame();                              // every class that content may name. Twice is harmless
std::vector<std::string> ShownFirst();            // the templates that its start needs
void StartGame(const StartOptions& options = {}); // once, before the first frame
} // namespace game
