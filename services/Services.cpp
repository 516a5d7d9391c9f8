#include "services/Services.h"

#include "framework/ui/UIDataTable.h"
#include "services/ads/AdDisplayer.h"
#include "services/ads/PelvaneAdsAdapter.h"
#include "services/ads/SDKUI.h"
#include "services/standins/AdCardPanel.h"
#include "services/standins/AnalyticsLog.h"
#include "services/standins/PublisherPanels.h"

namespace game {
void RegisterServiceTypes()
{
    engine::Classes<DataAnalysisAdapter>::AddAs<AnalyticsLog>("ThinkingDataAdapter");
    engine::Classes<AdAdapter>::Add<PelvaneAdsAdapter>();
    engine::Classes<Component>::Add<AdCardPanel, AdDisplayer, StorePanel, ReadingPanel, LetterPanel>();
    UIDataTable::AddPanelData(SDKUI::AdDisplayer, "AdDisplayer", false, 1);
    UIDataTable::AddPanelData(SDKUI::AdCardPanel, "AdCardPanel");
    UIDataTable::AddPanelData(SDKUI::AdBannerPanel, "AdBannerPanel", true, 1);
    UIDataTable::AddPanelData(SDKUI::StorePanel, "StorePanel");
    UIDataTable::AddPanelData(SDKUI::ReadingPanel, "ReadingPanel");
    UIDataTable::AddPanelData(SDKUI::LetterPanel, "LetterPanel");
}
} // namespace game
