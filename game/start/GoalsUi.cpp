#include "game/goals/GoalView.h"
#include "game/goals/GuideMissionPanel.h"
#include "game/goals/PromotionPanels.h"
#include "game/goals/RatePanel.h"
#include "game/goals/StatsPanel.h"
#include "game/goals/TaskPanel.h"
#include "game/goals/TaskRewardPanel.h"
#include "game/goals/UnLockProcessPanel.h"
#include "game/start/GameUi.h"

namespace game {
void RegisterGoalsTypes()
{
    engine::Classes<Component>::Add<GamingPanel_Mission, GamingPanel_Process, GuideMissionPanel,
                                    GuideMissionPanel_Complete, GuideMissionPanel_Item, PromotionBagPanel,
                                    PromotionVipPanel, RatePanel, StatsPanel, StatsPanelGroup, StatsPanelItem,
                                    TaskPanel, TaskPanelItem, TaskRewardPanel, UnLockProcessPanel>();
}
} // namespace game
