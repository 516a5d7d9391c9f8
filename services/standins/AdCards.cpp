#include "services/standins/AdCards.h"

#include "framework/core/Timer.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/SDKUI.h"
#include "services/standins/AdCardPanel.h"

namespace game {
void AdCards::Load(const TDAdConfig& unit, Run<AdNotice> notified)
{
    constexpr float SECONDS = 0.5f;
    const auto finish = [this, id = unit.id, notified] {
        m_Loaded[id] = notified;
        notified(AdNotice::Loaded);
    };
    Timer::S().Post2Really({this, finish}, SECONDS);
}

void AdCards::Show(const TDAdConfig& unit, std::string_view)
{
    constexpr float VIDEO = 5; // seconds
    const auto loaded = m_Loaded.extract(unit.id);
    const AdCard card{.seconds = unit.adType == AdType::RewardedVideo ? VIDEO : 0, .notified = loaded.mapped()};
    UIMgr::S().OpenTopPanel(SDKUI::AdCardPanel, {card});
}

void AdCards::ShowBanner(bool isShown)
{
    if (isShown)
        UIMgr::S().OpenBottomPanel(SDKUI::AdBannerPanel);
    else
        UIMgr::S().ClosePanelAsUIID(SDKUI::AdBannerPanel);
}
} // namespace game
