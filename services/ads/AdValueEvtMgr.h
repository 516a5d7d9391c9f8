#pragma once
#include <string>

#include "services/sdk/PublisherSdk.h"

namespace game {
// Adds up the revenue and the number of ads in the settings, and reports each milestone once. Networks that know the
// revenue of an ad call both functions.
struct AdValueEvtMgr {
    // One service's names for an amount and its currency; "" for the default names.
    static inline std::string FIREBASE_PARAM_CURRENCY, FIREBASE_PARAM_VALUE;

    static void Init(); // call at program start: reports milestones that were reached but not reported
    static void RecordAdRevenue(double dollars);
    static void RecordAdTimes(AdKind kind, int count);
};
} // namespace game
