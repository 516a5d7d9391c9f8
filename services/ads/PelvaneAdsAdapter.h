#pragma once
#include <map>
#include <string>

#include "services/ads/AdAdapter.h"

namespace game {
// The publisher's own adverts. He has one of each kind: all units that wait for it hear how loading went, and only the one
// that is shown hears the rest.
class PelvaneAdsAdapter : public AdAdapter {
public:
    std::string_view adPlatform() const override { return "pelvane"; }
    void Load(const TDAdConfig& unit, const Run<AdEvent>& listener) override;
    bool isReady(const TDAdConfig& unit) const override { return PublisherSdk::S().isAdReady(KindOf(unit)); }
    void Show(const TDAdConfig& unit, std::string_view scene) override;
    void Place(const TDAdConfig& unit, const AdBox& box) override { PublisherSdk::S().PlaceAd(KindOf(unit), box); }
    void Hide(const TDAdConfig& unit) override { PublisherSdk::S().HideAd(KindOf(unit)); }
    NativeAd nativeAd(const TDAdConfig&) const override { return PublisherSdk::S().nativeAd(); }
    std::string lastError(const TDAdConfig&) const override { return "ERROR"; } // he never says more
    void ShowBanner(bool isShown, PelBannerLocation where) override { PublisherSdk::S().ShowBanner(isShown, where); }
protected:
    bool DoAdapterInit(const SDKAdapterConfig& config) override;
private:
    // His library knows one kind that pays.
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
    int m_Banners = 0; // seen, and not told yet
    double m_BannerRevenue = 0;
};
} // namespace game
