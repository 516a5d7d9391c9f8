#include "game/tables/UpgradeTables.h"

#include "framework/core/Helper.h"
#include "game/tables/Cells.h"

namespace game {
void TDUpgradeConf::Reset()
{
    lstBindUpIds.clear();
    for (const int bound : Helper::String2ListInt(bindUpgradeIds, ';'))
        lstBindUpIds.push_back(UpgradeId(bound));
}

void TDItemPriceUpgradeConf::Reset() { sellPrice = ParseWholeNumber(sellVal); }

std::int64_t TDItemPriceUpgradeConfTable::GetPriceByLevel(ItemTypeEnum itemId, int level)
{
    const auto rows = GetConfsByUpgradeId(itemId);
    return level >= 1 && level <= int(rows.size()) ? rows[std::size_t(level) - 1]->sellPrice : 10;
}
} // namespace game
