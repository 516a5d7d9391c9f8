#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "tools/balance/Player.h"

namespace balance {
struct Hour {
    double at = 0; // seconds of play
    int purchases = 0;
    double longestWait = 0; // seconds
};
std::vector<Hour> HoursOf(const std::vector<Purchase>& purchases);

// How many steps of each upgrade paid for themselves only after its next level was bought.
std::map<game::UpgradeId, int> LateSteps(const std::vector<Purchase>& purchases);

// The least and the most that an advert paid, in minutes of work; the first ones come when he has played for a while.
std::pair<double, double> WorthOfAdverts(const std::vector<Purchase>& purchases);

// The longest time without anything that he could pay, of what he bought within these seconds of play.
double LongestWait(const std::vector<Purchase>& purchases, double from, double until);

// The least part of the coins that came from work until then, in the first hour.
double LeastWorkShare(const std::vector<Purchase>& purchases);

// What the play should have shown and didn't, also when somebody plays the real game.
std::vector<std::string> MissedAims(const Player& player, const Body& body, double begin);
} // namespace balance
