#include "services/ads/AdBannerView.h"

#include "services/ads/AdsMgr.h"

namespace game {
void AdBannerView::OnEnable()
{
    if (m_AutoShowOnEnable)
        ShowAd();
}

void AdBannerView::ShowAd(const std::string& placement)
{
    if (!placement.empty() && placement != m_AdPlacementName) {
        HideAd();
        m_AdPlacementName = placement;
    }
    m_AdInterface = AdsMgr::S().GetAdInterfaceByPlacementID(m_AdPlacementName);
    m_IsShowingAd = m_AdInterface && !AdsMgr::isNoAdsMode();
    if (!m_IsShowingAd)
        return;
    m_AdInterface->PreLoadAd();
    const auto [corner, opposite] = box().cornersIn(object());
    object().Find<engine::RectTransform>()->SetSize(glm::abs(opposite - corner));
}

void AdBannerView::HideAd()
{
    if (std::exchange(m_IsShowingAd, false) && m_AdInterface)
        m_AdInterface->HideAd();
}

void AdBannerView::OnFrame(float seconds)
{
    constexpr float REFRESH = 31;
    if (!m_IsShowingAd)
        return;
    if (m_AdInterface->ShowAd("", {}, box())) {
        m_Seconds = 0;
        return;
    }
    if (m_IsDynamicPosition)
        m_AdInterface->PlaceAd(box());
    m_Seconds += seconds;
    if (m_Seconds < REFRESH)
        return;
    m_Seconds = 0;
    m_AdInterface->RefreshAd();
}

AdBox AdBannerView::box() const
{
    return AdBox::Around(m_CenterRoot ? *m_CenterRoot : *object().Find<engine::RectTransform>(), adSize);
}
} // namespace game
