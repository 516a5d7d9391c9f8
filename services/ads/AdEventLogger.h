#pragma once
#include "services/ads/AdAdapter.h"

namespace game {
// Tells analytics what was seen, and what it has earned.
struct AdEventLogger {
    static void LogImpression(AdKind kind, bool isRewarded);
    static void LogRevenue(AdKind kind, const AdInfo& info); // of what fills the screen, and of banners
    static int fromNetworkNameMax(std::string_view network); // the number that the partners' reports have for it; or 0
};
} // namespace game
