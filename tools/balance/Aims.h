#pragma once
#include <string>
#include <vector>

#include "tools/balance/Player.h"

namespace balance {
// One upgrade often adds nothing until the rest of its line follows. So upgrades are judged in rounds: all that is
// bought until prices have trebled. What a round adds to the income should pay for it before the next one is bought,
// which takes at least as long.
struct Round {
    double at = 0;      // seconds of play
    double minutes = 0; // that it took
    double payback = 0; // minutes
    int purchases = 0;
    bool isLate() const { return payback > minutes; }
};
std::vector<Round> RoundsOf(const std::vector<Purchase>& purchases);

// What the play should have shown and didn't.
std::vector<std::string> MissedAims(const Player& player, int goal);
} // namespace balance
