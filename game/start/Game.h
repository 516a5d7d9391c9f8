#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {
struct StartOptions {
    bool skipsTutorial = false;
    std::string_view contentStamp; // the stamp that the content pack must have; empty accepts any pack
};

void RegisterGame();                              // registers every class that content may name; safe to call twice
std::vector<std::string> startupTemplates();      // templates needed during start-up
void StartGame(const StartOptions& options = {}); // call once, before the first frame
} // namespace game
