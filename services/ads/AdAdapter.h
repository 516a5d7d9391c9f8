#pragma once
#include <map>

#include "services/ads/AdTables.h"
#include "services/sdk/SDKAdapter.h"

namespace game {
// Base class of adapters to ad networks.
class AdAdapter : public AbstractSDKAdapter {
public:
    virtual std::string_view adPlatform() const = 0;  // its name in the unit table
    virtual int adPlatformScore() const { return 0; } // added to the eCPM of each of its units

    // Requests an ad. From now on, the listener gets all events of the unit, on the main thread and never during a
    // call.
    virtual void Load(const TDAdConfig& unit, const Run<AdEvent>& listener) = 0;
    virtual bool isReady(const TDAdConfig& unit) const = 0;
    virtual void Show(const TDAdConfig& unit, std::string_view scene) = 0;
    virtual std::string lastError(const TDAdConfig&) const { return ""; }     // why the unit has failed, if known
    virtual bool isFrquencyControl(const TDAdConfig&) const { return false; } // it pauses after each ad
    // For units that don't fill the screen:
    virtual void Place(const TDAdConfig&, const AdBox&) {} // before or while it is shown
    virtual void Hide(const TDAdConfig&) {}
    virtual NativeAd nativeAd(const TDAdConfig&) const { return {}; }

    Run<AdKind, const AdInfo&> onPaid; // ads have earned something
    // An offerwall has closed: its unit, what the player has earned there, and the amount.
    Run<const TDAdConfig&, const std::string&, double> onOffwallBack;
    virtual void ShowBanner(bool isShown, PelBannerLocation where) = 0;

    // After a serious error, players don't have to wait for ads of this kind for a while. Ads still load, and can be
    // shown as soon as they are ready.
    bool hasSeriousError(const TDAdConfig& unit) const; // a lack of ads or of a connection isn't serious
    void Pause(AdKind kind);                            // a running pause isn't extended
    bool isEnabled(AdKind kind) const;
private:
    std::map<AdKind, double> m_PauseEnds; // unscaled
};
} // namespace game
