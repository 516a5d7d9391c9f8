#include "game/tables/UpgradeTables.h"

#include "framework/core/Helper.h"
#include "game/tables/Cells.h"

namespace game {
void TDUpgradeConf::Reset() { lstBindUpIds = Helper::String2ListInt(bindUpgradeIds, ';'); }

void TDItemPriceUpgradeConf::Reset() { sellPrice = WholeNumber(sellVal); }

std::int64_t TDItemPriceUpgradeConfTable::GetPriceByLevel(int itemId, int level)
{
    const auto rows = GetConfsByUpgradeId(itemId);
    return level >= 1 && level <= int(rows.size()) ? rows[std::size_t(level) - 1]->sellPrice : 10;
}
} // namespace game
