#pragma once
#include "game/ids/Ids.h"
#include "game/ids/panels/Declare.h"

// Goals, tasks, offers and the overview of all workshops.
namespace game::Panels {
PANEL(GuideMissionPanel, std::optional<int>); // the goal to celebrate; none: the list
PANEL(TaskPanel);
PANEL(TaskRewardPanel, int); // task
PANEL(StatsPanel);
PANEL(UnLockProcessPanel, BuildingId);
PANEL(PromotionBagSmallPanel);
PANEL(PromotionBagBigPanel);
PANEL(PromotionVipPanel);
} // namespace game::Panels
