#pragma once
#include <string>

#include "engine/ui/RectTransform.h"
#include "services/ads/AdInterface.h"

namespace game {
// Layouts of mixed ads: layoutName in ad_native_view.
struct AdMixViewStyle {
    static constexpr const char* SMALL = "varnel_ads_nativead_small";
    static constexpr const char* MEDIUM = "varnel_ads_nativead_medium";
    static constexpr const char* LARGE_1 = "varnel_ads_nativead_large_1";
    static constexpr const char* LARGE_2 = "varnel_ads_nativead_large_2";
    static constexpr const char* LARGE_3 = "varnel_ads_nativead_large_3";
    static constexpr const char* LARGE_4 = "varnel_ads_nativead_large_4";
    static constexpr const char* CUSTOM = "varnel_native_layout";
};

// Shows an ad whose format the network chooses, on a background of the game. Tries again if none is ready.
class AdMixViewView : public Component {
    COMPONENT(AdMixViewView, Component, m_ObjViewbg, m_AdPlacementName)
public:
    void BindAdInterface(const std::string& placement);
    void SetRetryParams(int seconds, int count);
    bool IsAdTimeShowable() const;
    void DoShowAd();
    void HideAd();
protected:
    void OnDisable() override { HideAd(); }
private:
    bool TryToShow();
    AdBox box() const;

    Maybe<SceneObject> m_ObjViewbg;
    std::string m_AdPlacementName;
    Ref<AdInterface> m_AdInterface;
    int m_RetryTimer = 0, m_RetryDuration = 2, m_RetryCount = 2;
};
} // namespace game
