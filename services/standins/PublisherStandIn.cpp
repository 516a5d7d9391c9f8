#include "services/standins/PublisherStandIn.h"

#include "framework/core/Timer.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/SDKUI.h"

namespace game {
PublisherSdk& PublisherSdk::S()
{
    static PublisherSdk& sdk = *new PublisherStandIn;
    return sdk;
}

void PublisherStandIn::Report(AdKind kind, AdEvent event)
{
    Answer([this, kind, event] { onAdEvent(kind, event); });
}

void PublisherStandIn::LoadAd(AdKind kind)
{
    constexpr float SECONDS = 0.5f;
    Timer::S().Post2Really({this,
                            [this, kind] {
                                m_loaded.insert(kind);
                                Report(kind, AdEvent::Loaded);
                            }},
                           SECONDS);
}

void PublisherStandIn::ShowAd(AdKind kind, std::string_view)
{
    if (m_loaded.erase(kind) == 0)
        return Report(kind, AdEvent::ShowFail);
    Report(kind, AdEvent::ShowSuccess);
    const bool isPaying = kind == AdKind::RewardVideo;
    const auto closed = [this, kind, isPaying](const Args& args) {
        Report(kind, isPaying && args.Bool(0) ? AdEvent::CloseRewarded : AdEvent::Close);
    };
    UIMgr::S().OpenTopPanel(SDKUI::AdCardPanel, {isPaying ? 5 : 0, Run<const Args&>(this, closed)});
}

void PublisherStandIn::ShowBanner(bool isShown)
{
    if (isShown)
        UIMgr::S().OpenBottomPanel(SDKUI::AdBannerPanel);
    else
        UIMgr::S().ClosePanelAsUIID(SDKUI::AdBannerPanel);
}
} // namespace game
