#include "services/ads/NativeAdView.h"

#include "framework/core/EventSystem.h"
#include "framework/core/Log.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/AdsMgr.h"
#include "services/sdk/SDKEventID.h"

namespace game {
void NativeAdView::OnCreate()
{
    Listen(Events::OnNoAdModeChange, this, [this] { SetUpdateUIState({}); });
    Listen(Events::OnLanguageTableSwitchFinish, this, [this] {
        if (m_AdHandler)
            SetUpdateUIState(m_AdHandler->nativeAd());
    });
}

void NativeAdView::OnEnable()
{
    if (m_AutoShowOnEnable)
        ShowAd(m_AdName);
}

void NativeAdView::OnDisable()
{
    if (m_AdHandler)
        m_AdHandler->HideAd();
}

void NativeAdView::ShowAd(const std::string& name)
{
    if (name.empty())
        return;
    m_AdName = name;
    SetUpdateUIState({});
    m_AdHandler = AdsMgr::S().GetAdInterface(name);
    if (!m_AdHandler)
        return Log::w("Not Find AdHandler:{0}", name);
    m_AdHandler->PreLoadAd();
}

void NativeAdView::OnFrame(float seconds)
{
    if (!m_AdHandler)
        return;
    m_Seconds += seconds;
    if (m_AdHandler->ShowAd("", {})) {
        m_Seconds = 0;
        SetUpdateUIState(m_AdHandler->nativeAd());
    } else if (m_Seconds >= m_RefreshTime) {
        m_Seconds = 0;
        m_AdHandler->RefreshAd();
        SetUpdateUIState(m_AdHandler->nativeAd());
    }
}

static void Show(const Maybe<engine::Text>& label, const std::string& text)
{
    if (label) {
        label->SetEnabled(!text.empty());
        label->SetText(text);
    }
}

static void Show(const Maybe<engine::Image>& image, const Asset<engine::Sprite>& sprite)
{
    if (image) {
        image->SetEnabled(bool(sprite));
        image->SetSprite(sprite);
    }
}

void NativeAdView::SetUpdateUIState(const NativeAd& parts)
{
    Show(m_TitleLabel, parts.adTitle);
    Show(m_SocialContextLabel, parts.socialContext);
    Show(m_CallToActionLabel, parts.callToAction);
    Show(m_IconImage, parts.iconSprite);
    Show(m_CoverImage, parts.coverImage);
    if (m_ActionButton)
        m_ActionButton->object().SetActive(!parts.callToAction.empty());
    if (m_LoadingAnim)
        m_LoadingAnim->SetActive(parts.adTitle.empty());
}

void NativeAdPanel::OnPanelOpen(std::string adInterface)
{
    if (adInterface.empty())
        return CloseSelfPanel();
    m_View->ShowAd(adInterface);
}
} // namespace game
