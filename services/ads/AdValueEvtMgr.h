#pragma once
#include <string>

#include "services/sdk/PublisherSdk.h"

namespace game {
// Adds up what adverts earn and how many are seen, in the settings, and reports each milestone once. A network that tells
// what a showing has earned calls both functions.
struct AdValueEvtMgr {
    // How one service calls an amount and its currency; "": by these words.
    static inline std::string FIREBASE_PARAM_CURRENCY, FIREBASE_PARAM_VALUE;

    static void Init(); // with the program: reports what was reached and not told yet
    static void RecordAdRevenue(double dollars);
    static void RecordAdTimes(AdKind kind, int count);
};
} // namespace game
