#pragma once
#include <string>
#include <vector>

#include "framework/core/Event.h"

// All panels that can open over the island, for tests that check each of them.
namespace game {
struct PanelSample {
    std::string name; // of its screenshot
    Key panel;
    Args args;
};

void BuildAdvancedIsland(); // builds most workshops, adds managers and gives coins and gems
// Needs BuildAdvancedIsland. A panel that is missing from the list fails the test.
std::vector<PanelSample> AllPanelSamples();
} // namespace game
