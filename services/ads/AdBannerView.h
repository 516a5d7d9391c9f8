#pragma once
#include <string>

#include "engine/ui/RectTransform.h"
#include "services/ads/AdInterface.h"

namespace game {
// Reserves space in a panel for a banner or rectangle, and shows an ad there. It is replaced every half minute.
class AdBannerView : public Component {
    COMPONENT(AdBannerView, Component, m_AdPlacementName, m_IsDynamicPosition, m_AutoShowOnEnable, m_CenterRoot, adSize)
public:
    Vec2 adSize = AdBox::MediumRectangle; // in dp

    void ShowAd(const std::string& placement = ""); // "": the one set in the template
    void HideAd();
    const std::string& adPlacementID() const { return m_AdPlacementName; }
protected:
    void OnEnable() override;
    void OnDisable() override { HideAd(); }
    void OnFrame(float seconds) override;
private:
    AdBox box() const;

    std::string m_AdPlacementName;
    bool m_IsDynamicPosition = false, m_AutoShowOnEnable = true;
    Maybe<engine::RectTransform> m_CenterRoot; // centre of the ad; by default that of its own object
    Ref<AdInterface> m_AdInterface;
    bool m_IsShowingAd = false; // an ad is wanted
    float m_Seconds = 0;        // since the last ad appeared
};
} // namespace game
