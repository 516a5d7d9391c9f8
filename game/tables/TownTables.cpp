#include "game/tables/TownTables.h"

#include <limits>

#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/tables/Cells.h"

namespace game {
void TDHometownConf::Reset()
{
    if (upgradeCostType.empty() && upgradeCostValue.empty())
        return; // nothing comes after it
    upgradeCostTypes = Helper::String2ListInt(upgradeCostType, '|');
    for (const std::string& amount : Helper::Split(upgradeCostValue, '|'))
        upgradeCostValues.push_back(WholeNumber(amount));
    if (upgradeCostTypes.size() == upgradeCostValues.size())
        return;
    Log::e("HometownConf: row {0} needs one amount for each good; nobody can pay it", id);
    upgradeCostTypes = {int(ItemTypeEnum::Coin)};
    upgradeCostValues = {std::numeric_limits<std::int64_t>::max()};
}

void TDGuideMission::Reset() { PreLstIds = Helper::String2ListInt(preMissionIds, ';'); }
} // namespace game
