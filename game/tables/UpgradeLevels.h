#pragma once
#include <vector>

#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
struct TDUpgradeConf;

struct UpgradeLevel {
    ItemTypeEnum costType{}; // of the next level
    std::int64_t cost = 0;   // of this level
    float value = 0;         // 0 for price upgrades, whose value depends on the item
};

// The levels of an upgrade, from 1. Empty if no table has any.
std::vector<UpgradeLevel> LevelsOf(const TDUpgradeConf& upgrade, int mapIndex);
} // namespace game
