#include "services/Services.h"

#include "services/standins/AnalyticsLog.h"

namespace game {
void RegisterServiceTypes() { engine::Classes<DataAnalysisAdapter>::AddAs<AnalyticsLog>("ThinkingDataAdapter"); }
} // namespace game
