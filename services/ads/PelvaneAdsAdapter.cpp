#include "services/ads/PelvaneAdsAdapter.h"

namespace game {
PelvaneAdsAdapter::PelvaneAdsAdapter()
{
    PublisherSdk::S().onAdEvent = {this, &PelvaneAdsAdapter::OnAdEvent};
    PublisherSdk::S().onAdPaid = {this, &PelvaneAdsAdapter::OnAdPaid};
}

void PelvaneAdsAdapter::Load(const TDAdConfig& unit, const Run<AdEvent>& listener)
{
    m_Kinds[KindOf(unit)].units[unit.id] = listener;
    PublisherSdk::S().LoadAd(KindOf(unit));
}

void PelvaneAdsAdapter::Show(const TDAdConfig& unit, std::string_view scene)
{
    m_Kinds[KindOf(unit)].shown = unit.id;
    PublisherSdk::S().ShowAd(KindOf(unit), scene);
}

void PelvaneAdsAdapter::OnAdEvent(AdKind kind, AdEvent event)
{
    const Kind now = m_Kinds[kind]; // who hears it may ask for the next one
    const bool isLoading = event == AdEvent::Loaded || event == AdEvent::LoadFail;
    for (const auto& [unit, listener] : now.units)
        if (isLoading || unit == now.shown)
            listener(event);
}

// A banner earns so little that ten of them are told as one.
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
