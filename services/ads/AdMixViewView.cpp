#include "services/ads/AdMixViewView.h"

#include "engine/platform/Window.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "services/ads/AdsMgr.h"
#include "services/sdk/DeviceInfo.h"
#include "services/sdk/SDKEventID.h"

namespace game {
void AdMixViewView::BindAdInterface(const std::string& placement)
{
    HideAd();
    m_AdPlacementName = placement;
    m_AdInterface = AdsMgr::S().GetAdInterfaceByPlacementID(placement);
    if (m_AdInterface && m_AdInterface->adType() != AdKind::MixView)
        m_AdInterface = nullptr;
    if (m_AdInterface)
        m_AdInterface->PreLoadAd();
}

void AdMixViewView::SetRetryParams(int seconds, int count)
{
    m_RetryDuration = seconds;
    m_RetryCount = count;
}

bool AdMixViewView::IsAdTimeShowable() const
{
    const TDAdPlacement* const placement = TDAdPlacementTable::Find(m_AdPlacementName);
    return placement && AdsMgr::S().IsTimeShowAble(*placement);
}

void AdMixViewView::DoShowAd()
{
    Timer::S().Cancel(m_RetryTimer);
    if (m_ObjViewbg)
        m_ObjViewbg->SetActive(true);
    const auto tryAgain = [this] {
        if (TryToShow())
            Timer::S().Cancel(m_RetryTimer);
    };
    if (m_AdInterface && !TryToShow() && m_RetryDuration > 0)
        m_RetryTimer = Timer::S().Post2Scale({this, tryAgain}, float(m_RetryDuration), m_RetryCount);
}

bool AdMixViewView::TryToShow()
{
    if (!m_AdInterface || !m_AdInterface->ShowAd(m_AdPlacementName, {}, box()))
        return false;
    AdsMgr::S().RecordShowTime(*TDAdPlacementTable::Find(m_AdPlacementName));
    Send(Events::OnMixViewViewShowed);
    return true;
}

AdBox AdMixViewView::box() const
{
    const TDAdPlacement* const placement = TDAdPlacementTable::Find(m_AdPlacementName);
    const TDAdNativeView* const view = TDAdNativeViewTable::Find(placement->adInterface0);
    const Vec2 size =
        view ? view->pixels(engine::Window::size()) / DisplayMetricsUtil::GetScale() : AdBox::MediumRectangle;
    return AdBox::Around(*object().Find<engine::RectTransform>(), size);
}

void AdMixViewView::HideAd()
{
    Timer::S().Cancel(m_RetryTimer);
    if (m_AdInterface)
        m_AdInterface->HideAd();
    if (m_ObjViewbg)
        m_ObjViewbg->SetActive(false);
}
} // namespace game
