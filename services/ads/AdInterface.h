#pragma once
#include <memory>
#include <string>
#include <vector>

#include "services/ads/AdHandler.h"

namespace game {
// Ad units that stand in for each other. It keeps the best of each network loaded and shows one at a time.
class AdInterface : public Object {
public:
    explicit AdInterface(AdKind type) : m_AdType(type) {}

    void Add(const TDAdConfig& unit, AdAdapter& network);
    void PreLoadAd(); // from now on; what doesn't fill the screen begins at once
    void LoadNext();  // somebody waits for it

    bool isAdReady() const;
    bool CheckIsAdReady(std::string_view platform) const; // one of this network
    bool isAdComing() const;                              // none is ready, but one may be soon: worth waiting for
    engine::Signal<bool> On_AdStateUpdateEvent;           // an advert is ready now, or no longer: within seconds
    engine::Signal<std::string, double> OnOffwallClose;   // a wall of offers has gone: what was earned there
    // The best one that is ready; false when there is none. The listener hears all that happens to it.
    bool ShowAd(std::string_view tag, const Run<AdEvent>& listener, const AdBox& box = {});
    void SetListener(const Run<AdEvent>& listener); // another one hears the rest of what is shown

    // Of what is shown and doesn't fill the screen:
    void PlaceAd(const AdBox& box);
    void RefreshAd(); // another one takes its place
    void HideAd();
    NativeAd nativeAd() const;

    bool Has(const TDAdConfig& unit) const; // under whatever row
    const std::vector<std::unique_ptr<AdHandler>>& GetHandlerList() const { return m_AdHandler; }
    AdHandler* GetAdHandlerByPlatform(std::string_view platform) const; // the least of its units; null without any
    AdKind adType() const { return m_AdType; }
    std::string GetAdNotReadyReason() const; // for analytics
private:
    AdHandler* FindReady() const;
    AdHandler* FindShown() const;
    void CheckAdState();
    Routine KeepLoading();
    void LoadNextOf(std::string_view network);

    AdKind m_AdType;
    std::vector<std::unique_ptr<AdHandler>> m_AdHandler; // the one that brings in most comes first
    bool m_isLoading = false;
    bool m_PreAdState = false; // as it was last told
};
} // namespace game
