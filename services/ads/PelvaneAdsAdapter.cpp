#include "services/ads/PelvaneAdsAdapter.h"

namespace game {
PelvaneAdsAdapter::PelvaneAdsAdapter()
{
    PublisherSdk::S().onAdEvent = {this, [this](AdKind kind, AdEvent event) {
                                       const Run<AdEvent> listener = m_Listeners[kind];
                                       listener(event);
                                   }};
}

void PelvaneAdsAdapter::Load(const TDAdConfig& unit, const Run<AdEvent>& listener)
{
    m_Listeners[unit.adType] = listener;
    PublisherSdk::S().LoadAd(unit.adType);
}
} // namespace game
