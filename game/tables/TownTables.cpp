#include "game/tables/TownTables.h"

#include "framework/core/Helper.h"
#include "game/tables/Cells.h"

namespace game {
void TDHometownConf::Reset()
{
    upgradeCostTypes = Helper::String2ListInt(upgradeCostType, '|');
    for (const std::string& amount : Helper::Split(upgradeCostValue, '|'))
        upgradeCostValues.push_back(WholeNumber(amount));
}

void TDGuideMission::Reset() { PreLstIds = Helper::String2ListInt(preMissionIds, ';'); }
} // namespace game
