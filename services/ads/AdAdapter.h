#pragma once
#include "services/ads/AdTables.h"

namespace game {
// What a network tells of a showing that was paid for.
struct AdInfo {
    std::string networkName; // who has paid, by way of the one that was asked
    double revenue = 0;      // dollars
};

// Talks to one ad network.
class AdAdapter : public Object {
public:
    virtual std::string_view adPlatform() const = 0; // as the unit table names it

    // Asks for an advert. The listener hears all that happens to the unit from now on: on the main thread, and never
    // inside a call.
    virtual void Load(const TDAdConfig& unit, const Run<AdEvent>& listener) = 0;
    virtual bool isReady(const TDAdConfig& unit) const = 0;
    virtual void Show(const TDAdConfig& unit, std::string_view scene) = 0;
    // Of a unit that doesn't fill the screen:
    virtual void Place(const TDAdConfig&, const AdBox&) {} // before it is shown, and while
    virtual void Hide(const TDAdConfig&) {}
    virtual NativeAd nativeAd(const TDAdConfig&) const { return {}; }

    Run<const TDAdConfig&, const AdInfo&> onPaid; // a showing has earned something
    virtual void ShowBanner(bool isShown) = 0;
};
} // namespace game
