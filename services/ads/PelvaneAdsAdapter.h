#pragma once
#include <map>

#include "services/ads/AdAdapter.h"

namespace game {
// The publisher's own adverts. He has one of each kind, so the unit that asked last hears of it.
class PelvaneAdsAdapter : public AdAdapter {
public:
    PelvaneAdsAdapter();
    std::string_view adPlatform() const override { return "pelvane"; }
    void Load(const TDAdConfig& unit, const Run<AdEvent>& listener) override;
    bool isReady(const TDAdConfig& unit) const override { return PublisherSdk::S().isAdReady(unit.adType); }
    void Show(const TDAdConfig& unit, std::string_view scene) override { PublisherSdk::S().ShowAd(unit.adType, scene); }
    void Place(const TDAdConfig& unit, const AdBox& box) override { PublisherSdk::S().PlaceAd(unit.adType, box); }
    void Hide(const TDAdConfig& unit) override { PublisherSdk::S().HideAd(unit.adType); }
    NativeAd nativeAd(const TDAdConfig&) const override { return PublisherSdk::S().nativeAd(); }
    void ShowBanner(bool isShown) override { PublisherSdk::S().ShowBanner(isShown); }
private:
    std::map<AdKind, Run<AdEvent>> m_Listeners;
};
} // namespace game
