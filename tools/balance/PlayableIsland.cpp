#include "tools/balance/PlayableIsland.h"

#include "game/tables/TownTables.h"

namespace balance {
bool PlayableIsland::isReached(const game::TDGuideMission& goal) const
{
    return goal.kind == game::GoalKind::Upgrade ? level(goal.upgrade) >= goal.target : isOpen(int(goal.building));
}
} // namespace balance
