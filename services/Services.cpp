#include "services/Services.h"

#include "framework/ui/UIDataTable.h"
#include "services/ads/AdBannerView.h"
#include "services/ads/AdDisplayer.h"
#include "services/ads/AdMixViewView.h"
#include "services/ads/AdTestPanels.h"
#include "services/ads/CrossExtensionPanel.h"
#include "services/ads/NativeAdView.h"
#include "services/ads/PelvaneAdsAdapter.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/AppsflyerDataAdapter.h"
#include "services/sdk/RangersAdapter.h"
#include "services/sdk/TTEvtAdapter.h"
#include "services/standins/AdBannerPanel.h"
#include "services/standins/AdBoxPanel.h"
#include "services/standins/AdCardPanel.h"
#include "services/standins/AnalyticsLog.h"
#include "services/standins/PublisherPanels.h"

namespace game {
void RegisterServiceTypes()
{
    engine::Classes<DataAnalysisAdapter>::AddAs<AnalyticsLog>("ThinkingDataAdapter");
    engine::Classes<DataAnalysisAdapter>::Add<AppsflyerDataAdapter, TTEvtAdapter, RangersAdapter>();
    engine::Classes<AdAdapter>::Add<PelvaneAdsAdapter>();
    engine::Classes<Component>::Add<AdCardPanel, AdBannerPanel, AdBoxPanel, AdDisplayer>();
    engine::Classes<Component>::Add<StorePanel, ReadingPanel, LetterPanel>();
    engine::Classes<Component>::Add<AdBannerView, NativeAdView, NativeAdPanel, AdMixViewView, AdTestRow, AdTestPanel,
                                    NativeBannerTestPanel, VideoItem, ADVideoPanel, CrossExtensionView,
                                    CrossExtensionPanel>();
    UIDataTable::AddPanelData(SDKUI::AdDisplayer, "AdDisplayer", false, 1);
    UIDataTable::AddPanelData(SDKUI::AdCardPanel, "AdCardPanel");
    UIDataTable::AddPanelData(SDKUI::AdBannerPanel, "AdBannerPanel", true, 1);
    UIDataTable::AddPanelData(SDKUI::AdBoxPanel, "AdBoxPanel", false);
    UIDataTable::AddPanelData(SDKUI::AdTestPanel, "AdTestPanel");
    UIDataTable::AddPanelData(SDKUI::NativeBannerTestPanel, "NativeBannerTestPanel");
    UIDataTable::AddPanelData(SDKUI::VideoADPanel, "ADVideoPanel");
    UIDataTable::AddPanelData(SDKUI::NativeAdPanel, "NativeAdPanel");
    UIDataTable::AddPanelData(SDKUI::CrossExtensionPanel, "CrossExtensionPanel");
    UIDataTable::AddPanelData(SDKUI::StorePanel, "StorePanel");
    UIDataTable::AddPanelData(SDKUI::ReadingPanel, "ReadingPanel");
    UIDataTable::AddPanelData(SDKUI::LetterPanel, "LetterPanel");
}
} // namespace game
