#include "game/aims/AimView.h"
#include "game/aims/GuideMissionPanel.h"
#include "game/aims/PromotionPanels.h"
#include "game/aims/RatePanel.h"
#include "game/aims/StatsPanel.h"
#include "game/aims/TaskPanel.h"
#include "game/aims/TaskRewardPanel.h"
#include "game/aims/UnLockProcessPanel.h"
#include "game/start/GameUi.h"

namespace game {
void RegisterAimsTypes()
{
    engine::Classes<Component>::Add<GamingPanel_Mission, GamingPanel_Process, GuideMissionPanel,
                                    GuideMissionPanel_Complete, GuideMissionPanel_Item, PromotionBagPanel,
                                    PromotionVipPanel, RatePanel, StatsPanel, StatsPanelGroup, StatsPanelItem,
                                    TaskPanel, TaskPanelItem, TaskRewardPanel, UnLockProcessPanel>();
}
} // namespace game
