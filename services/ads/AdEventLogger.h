#pragma once
#include "services/ads/AdAdapter.h"

namespace game {
// Reports to analytics which ads were seen, and what they have earned.
struct AdEventLogger {
    static void LogImpression(AdKind kind, bool isRewarded);
    static void LogRevenue(AdKind kind, const AdInfo& info); // only for full-screen ads and banners
    static int fromNetworkNameMax(std::string_view network); // its number in the partners' reports, or 0
};
} // namespace game
