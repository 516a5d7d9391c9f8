#pragma once
#include "tools/balance/Player.h"

namespace balance {
// How an island was played, simulated or in the real game: everything that the targets judge.
struct Playthrough {
    int map = 0;
    bool playsInVisits = false; // three visits of a quarter of an hour per day; otherwise in one go
    double seconds = 0;         // of play; all times count from the arrival
    double firstSale = 0;       // 0: no tutorial here
    double done = 0;            // completed fraction of the island
    double workShare = 0;       // fraction of all coins
    std::vector<Purchase> purchases;
    std::vector<News> news;
    std::vector<Visit> visits;
    std::vector<WorkComparison> workComparisons;

    std::vector<double> truckRates; // payments relative to the quay's price, without a manager
    std::vector<Purchase> before;   // the purchases on the previous island
};

Playthrough PlaythroughOf(const Player& player, const PlayableIsland& island, double arrival);

enum class PlayStyle {
    Thorough, // in one go, calculating the gain of each step
    Quick,    // without that
    Visits    // three times a day
};
// Waits for the given seconds after the opening, which gives a different game and shows what was luck. TIDEWOOD_ADS=7
// in the environment allows seven ads for managers per visit or half hour. With 0, no managers are drawn at all, not
// even for gems.
Playthrough PlaySimulatedIsland(const Plan& plan, int map, PlayStyle style, double delay = 0);

TownLevels TownBefore(int map); // when the player arrives on the island

// By how much a single manager raises the income, as a fraction of the income without any.
struct ManagerGain {
    double done = 0; // completed fraction of the island
    std::string building;
    std::array<double, 3> gains{}; // at the first, third and last level
};
std::vector<ManagerGain> GainsFromManagers(const Plan& plan, int map);
} // namespace balance
