#include "services/ads/PelvaneAdsAdapter.h"

namespace game {
PelvaneAdsAdapter::PelvaneAdsAdapter() { PublisherSdk::S().onAdEvent = {this, &PelvaneAdsAdapter::OnAdEvent}; }

void PelvaneAdsAdapter::Load(const TDAdConfig& unit, const Run<AdEvent>& listener)
{
    m_Kinds[unit.adType].units[unit.id] = listener;
    PublisherSdk::S().LoadAd(unit.adType);
}

void PelvaneAdsAdapter::Show(const TDAdConfig& unit, std::string_view scene)
{
    m_Kinds[unit.adType].shown = unit.id;
    PublisherSdk::S().ShowAd(unit.adType, scene);
}

void PelvaneAdsAdapter::OnAdEvent(AdKind kind, AdEvent event)
{
    const Kind now = m_Kinds[kind]; // who hears it may ask for the next one
    const bool isLoading = event == AdEvent::Loaded || event == AdEvent::LoadFail;
    for (const auto& [unit, listener] : now.units)
        if (isLoading || unit == now.shown)
            listener(event);
}
} // namespace game
