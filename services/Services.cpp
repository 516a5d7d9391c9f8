#include "services/Services.h"

#include "framework/ui/UIDataTable.h"
#include "services/ads/AdCardPanel.h"
#include "services/ads/SDKUI.h"
#include "services/standins/AnalyticsLog.h"

namespace game {
void RegisterServiceTypes()
{
    engine::Classes<DataAnalysisAdapter>::AddAs<AnalyticsLog>("ThinkingDataAdapter");
    engine::Classes<Component>::Add<AdCardPanel>();
    UIDataTable::AddPanelData(SDKUI::AdCardPanel, "AdCardPanel");
}
} // namespace game
