#include "services/ads/PelvaneAdsAdapter.h"

#include "framework/core/Log.h"

namespace game {
bool PelvaneAdsAdapter::DoAdapterInit(const SDKAdapterConfig&)
{
    PublisherSdk::S().onAdEvent = {this, &PelvaneAdsAdapter::OnAdEvent};
    PublisherSdk::S().onAdPaid = {this, &PelvaneAdsAdapter::OnAdPaid};
    PublisherSdk::S().LoadAd(AdKind::NativeAD); // ready for the first panel that needs one
    return true;
}

void PelvaneAdsAdapter::Load(const TDAdConfig& unit, const Run<AdEvent>& listener)
{
    m_Kinds[KindOf(unit)].units[unit.id] = listener;
    PublisherSdk::S().LoadAd(KindOf(unit));
}

void PelvaneAdsAdapter::Show(const TDAdConfig& unit, std::string_view scene)
{
    m_Kinds[KindOf(unit)].shown = unit.id;
    if (isRewarded(unit.adType))
        Log::i("pelvane_AdTag=============={0}", scene);
    PublisherSdk::S().ShowAd(KindOf(unit), scene);
}

static void LogBanner(std::string_view kind, AdEvent event)
{
    if (event == AdEvent::Loaded)
        Log::i(">>>>> {0} ad loaded", kind);
    else if (event == AdEvent::LoadFail)
        Log::i(">>>>> {0} ad failed to load with error code: {1}", kind, engine::EnumName(event));
}

void PelvaneAdsAdapter::OnAdEvent(AdKind kind, AdEvent event)
{
    if (kind == AdKind::Banner || kind == AdKind::MRec)
        LogBanner(kind == AdKind::Banner ? "Banner" : "MRec", event);
    const Kind now = m_Kinds[kind]; // a copy: a listener may request the next ad
    const bool isLoading = event == AdEvent::Loaded || event == AdEvent::LoadFail;
    for (const auto& [unit, listener] : now.units)
        if (isLoading || unit == now.shown)
            listener(event);
}

// Banners earn so little that ten of them are reported as one.
void PelvaneAdsAdapter::OnAdPaid(AdKind kind, const AdInfo& info)
{
    constexpr int TOGETHER = 10;
    if (kind != AdKind::Banner)
        return onPaid(kind, info);
    if (info.revenue < 0)
        return;
    m_BannerRevenue += info.revenue;
    if (++m_Banners < TOGETHER)
        return;
    m_Banners = 0;
    onPaid(kind, {info.networkName, std::exchange(m_BannerRevenue, 0)});
}
} // namespace game
