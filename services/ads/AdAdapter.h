#pragma once
#include <map>

#include "services/ads/AdTables.h"
#include "services/sdk/SDKAdapter.h"

namespace game {
// Talks to one ad network.
class AdAdapter : public AbstractSDKAdapter {
public:
    virtual std::string_view adPlatform() const = 0;  // as the unit table names it
    virtual int adPlatformScore() const { return 0; } // what each of its units is worth beyond its row

    // Asks for an advert. The listener hears all that happens to the unit from now on: on the main thread, and never
    // inside a call.
    virtual void Load(const TDAdConfig& unit, const Run<AdEvent>& listener) = 0;
    virtual bool isReady(const TDAdConfig& unit) const = 0;
    virtual void Show(const TDAdConfig& unit, std::string_view scene) = 0;
    virtual std::string lastError(const TDAdConfig&) const { return ""; }     // why the unit has failed, if it says so
    virtual bool isFrquencyControl(const TDAdConfig&) const { return false; } // it rests after each showing
    // Of a unit that doesn't fill the screen:
    virtual void Place(const TDAdConfig&, const AdBox&) {} // before it is shown, and while
    virtual void Hide(const TDAdConfig&) {}
    virtual NativeAd nativeAd(const TDAdConfig&) const { return {}; }

    Run<AdKind, const AdInfo&> onPaid; // showings have earned something
    // A unit that is a wall of offers has closed: what the player has earned there, and how much of it.
    Run<const TDAdConfig&, const std::string&, double> onOffwallBack;
    virtual void ShowBanner(bool isShown, PelBannerLocation where) = 0;

    // After a serious error nobody is kept waiting for adverts of this kind for a while. They load all the same, and one
    // that is ready may be shown.
    bool hasSeriousError(const TDAdConfig& unit) const; // no free advert and no network are ordinary days
    void Pause(AdKind kind);                            // a running pause isn't extended
    bool isEnabled(AdKind kind) const;
private:
    std::map<AdKind, double> m_PauseEnds; // unscaled
};
} // namespace game
