#pragma once
#include <string>
#include <vector>

#include "tools/balance/Player.h"

namespace balance {
// One upgrade often adds nothing until the rest of its line follows. So they are judged together: all that is bought
// within about an hour, against what the income has risen by then.
struct Hour {
    double at = 0; // seconds of play
    int purchases = 0;
    double longestWait = 0; // seconds
    double payback = 0;     // minutes
};
std::vector<Hour> HoursOf(const std::vector<Purchase>& purchases);

// What the play should have shown and didn't.
std::vector<std::string> MissedAims(const Player& player, int goal);
} // namespace balance
