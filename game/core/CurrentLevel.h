#pragma once
#include <algorithm>

#include "game/core/WorldInfoMgr.h"
#include "game/tables/LevelTables.h"

namespace game {
// What an upgrade gives now; null when its table doesn't know it. Who has bought none has the first level.
template <class Row> const Row* CurrentLevel(int upgradeId)
{
    const auto levels = LevelTable<Row>::GetConfsByUpgradeId(upgradeId);
    const UpgradeItemData* const bought = WorldInfoMgr::data().upgradeData.Find(upgradeId);
    const int level = std::clamp(bought ? bought->level : 1, 1, std::max(1, int(levels.size())));
    return levels.empty() ? nullptr : levels[std::size_t(level) - 1];
}
} // namespace game
