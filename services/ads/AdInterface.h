#pragma once
#include <memory>
#include <string>
#include <vector>

#include "services/ads/AdHandler.h"

namespace game {
// A group of interchangeable ad units. Keeps the best one of each network loaded, and shows one at a time.
class AdInterface : public Object {
public:
    explicit AdInterface(AdKind type) : m_AdType(type) {}

    void Add(const TDAdConfig& unit, AdAdapter& network);
    void PreLoadAd(); // keeps loading from now on; without delay for ads that don't fill the screen
    void LoadNext();  // call when the player is waiting for an ad

    bool isAdReady() const;
    bool CheckIsAdReady(std::string_view platform) const; // one of this network
    bool isAdExpected() const;                            // one may be ready soon, so it is worth waiting
    engine::Signal<bool> On_AdStateUpdateEvent;           // whether an ad is ready; sent within seconds of a change
    engine::Signal<std::string, double> OnOffwallClose;   // an offerwall has closed: what was earned there
    // Shows the best ad that is ready; false if there is none. The listener gets all of its events.
    bool ShowAd(std::string_view tag, const Run<AdEvent>& listener, const AdBox& box = {});
    void SetListener(const Run<AdEvent>& listener); // replaces the listener of the current ad

    // For the current ad, if it doesn't fill the screen:
    void PlaceAd(const AdBox& box);
    void RefreshAd(); // replaces it with another one
    void HideAd();
    NativeAd nativeAd() const;

    bool Has(const TDAdConfig& unit) const; // in any row of the table
    const std::vector<std::unique_ptr<AdHandler>>& GetHandlerList() const { return m_AdHandler; }
    AdHandler* GetAdHandlerByPlatform(std::string_view platform) const; // the one that earns least; null without any
    AdKind adType() const { return m_AdType; }
    std::string GetAdNotReadyReason() const; // for analytics
private:
    AdHandler* FindReady() const;
    AdHandler* FindShown() const;
    void CheckAdState();
    Routine KeepLoading();
    void LoadNextOf(std::string_view network);

    AdKind m_AdType;
    std::vector<std::unique_ptr<AdHandler>> m_AdHandler; // highest revenue first
    bool m_isLoading = false;
    bool m_PreAdState = false; // as last reported
};
} // namespace game
