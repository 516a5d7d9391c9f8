#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "services/ads/AdInterface.h"
#include "services/ads/SDKUI.h"

namespace game {
// Lays out an ad that consists of separate parts, and replaces it from time to time.
class NativeAdView : public Component {
    COMPONENT(NativeAdView, Component, m_AdName, m_AutoShowOnEnable, m_TitleLabel, m_SocialContextLabel,
              m_CallToActionLabel, m_CoverImage, m_IconImage, m_ActionButton, m_LoadingAnim, m_RefreshTime)
public:
    void ShowAd(const std::string& name); // of an AdInterface
    const std::string& adName() const { return m_AdName; }
    bool hasAd() const { return m_AdHandler && !m_AdHandler->nativeAd().adTitle.empty(); }
protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame(float seconds) override;
private:
    void SetUpdateUIState(const NativeAd& parts);

    std::string m_AdName;
    bool m_AutoShowOnEnable = true;
    Maybe<engine::Text> m_TitleLabel, m_SocialContextLabel, m_CallToActionLabel;
    Maybe<engine::Image> m_CoverImage, m_IconImage;
    Maybe<engine::Button> m_ActionButton;
    Maybe<SceneObject> m_LoadingAnim; // visible while there is no ad
    float m_RefreshTime = 30;         // seconds
    Ref<AdInterface> m_AdHandler;
    float m_Seconds = 0; // since the last ad appeared
};

// Closes at once if there is no AdInterface.
class NativeAdPanel : public PanelOf<Panels::NativeAdPanel, DialogPanel> {
    COMPONENT(NativeAdPanel, DialogPanel, m_View)
public:
    BackKeyCodeResult OnBackKeyDown() override { return BackKeyCodeResult::BLOCK; }
protected:
    void OnPanelOpen(std::string adInterface) override;
private:
    Ref<NativeAdView> m_View;
};
} // namespace game
