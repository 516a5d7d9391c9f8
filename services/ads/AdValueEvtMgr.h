#pragma once
#include "services/sdk/PublisherSdk.h"

namespace game {
// Adds up what adverts earn and how many are seen, in the settings, and reports each milestone once. A network that tells
// what a showing has earned calls both functions.
struct AdValueEvtMgr {
    static void Init(); // with the program: reports what was reached and not told yet
    static void RecordAdRevenue(double dollars);
    static void RecordAdTimes(AdKind kind, int count);
};
} // namespace game
