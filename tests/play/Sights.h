#pragma once
#include <string>
#include <vector>

#include "framework/core/Event.h"

// All that can open over the island, for tests that look at each panel.
namespace game {
struct Sight {
    std::string name; // of its picture
    Key panel;
    Args args;
};

void BuildEvening();            // most works stand, some have managers, and there is a purse
std::vector<Sight> AllSights(); // after that, each with what it opens with. One that nobody has added fails the test
} // namespace game
