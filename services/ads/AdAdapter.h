#pragma once
#include "framework/Engine.h"
#include "services/ads/AdTables.h"

namespace game {
enum class AdNotice { Loaded, LoadFailed, Shown, ShowFailed, Clicked, Rewarded, Closed };

// Talks to one ad network.
class AdAdapter : public Object {
public:
    virtual std::string_view adPlatform() const = 0; // as the unit table names it

    // Asks for an advert. All that happens to this unit from now on is told to `notified`, on the main thread.
    virtual void Load(const TDAdConfig& unit, Run<AdNotice> notified) = 0;
    virtual bool isReady(const TDAdConfig& unit) const = 0;
    virtual void Show(const TDAdConfig& unit, std::string_view scene) = 0;
    virtual void ShowBanner(bool isShown) = 0; // a strip at the lower edge
};
} // namespace game
