#pragma once
#include <map>
#include <string>

#include "services/ads/AdAdapter.h"

namespace game {
// The publisher's own ads, one of each kind. All units that wait for a kind get its loading events; only the one that
// is shown gets the others.
class PelvaneAdsAdapter : public AdAdapter {
public:
    std::string_view adPlatform() const override { return "pelvane"; }
    void Load(const TDAdConfig& unit, const Run<AdEvent>& listener) override;
    bool isReady(const TDAdConfig& unit) const override { return PublisherSdk::S().isAdReady(KindOf(unit)); }
    void Show(const TDAdConfig& unit, std::string_view scene) override;
    void Place(const TDAdConfig& unit, const AdBox& box) override { PublisherSdk::S().PlaceAd(KindOf(unit), box); }
    void Hide(const TDAdConfig& unit) override { PublisherSdk::S().HideAd(KindOf(unit)); }
    NativeAd nativeAd(const TDAdConfig&) const override { return PublisherSdk::S().nativeAd(); }
    std::string lastError(const TDAdConfig&) const override { return "ERROR"; } // the publisher gives no details
    void ShowBanner(bool isShown, PelBannerLocation where) override { PublisherSdk::S().ShowBanner(isShown, where); }
protected:
    bool DoAdapterInit(const SDKAdapterConfig& config) override;
private:
    // The publisher's library has only one rewarded kind.
    static AdKind KindOf(const TDAdConfig& unit)
    {
        return unit.adType == AdKind::RewardInter ? AdKind::RewardVideo : unit.adType;
    }
    void OnAdEvent(AdKind kind, AdEvent event);
    void OnAdPaid(AdKind kind, const AdInfo& info);

    struct Kind {
        std::map<std::string, Run<AdEvent>> units; // by their ids
        std::string shown;
    };
    std::map<AdKind, Kind> m_Kinds;
    int m_Banners = 0; // seen, but not reported yet
    double m_BannerRevenue = 0;
};
} // namespace game
