#pragma once
#include "tools/balance/Player.h"

namespace balance {
// How somebody has played an island, in the model or in the real game: all that its aims judge.
struct Story {
    int map = 0;
    bool looksIn = false; // three times a day for a quarter of an hour; else he plays in one go
    double seconds = 0;   // of play; all times count from his arrival
    double firstSale = 0; // 0: nobody taught him here
    double done = 0;      // part of the island
    double workShare = 0; // of all coins
    std::vector<Purchase> purchases;
    std::vector<News> news;
    std::vector<Look> looks;
    std::vector<Goal> goals;
    std::vector<Promise> promises;
    std::vector<Rest> rests;

    std::vector<double> truckRates; // what they paid, in prices of the quay, without a manager
    std::vector<Purchase> before;   // the first ones on the last island
};

Story StoryOf(const Player& player, const Body& body, double arrival);

enum class Way {
    Thorough, // in one go; at each step he works out what it has brought
    Quick,    // without that
    Looks     // three times a day
};
// He rests for so many seconds after the opening, which is another game: so one sees what was luck. ADVERTS=7 in the environment
// lets him watch so many for managers, each look or half hour; with 0 he has only those whom his gems find.
Story PlayInModel(const Plan& plan, int map, Way way, double later = 0);

// What a manager brings alone, as a part of what comes in without any.
struct ManagersWorth {
    double done = 0; // part of the island
    std::string building;
    std::array<double, 3> gain{}; // at his first, third and last level
};
std::vector<ManagersWorth> WorthOfManagers(const Plan& plan, int map);
} // namespace balance
