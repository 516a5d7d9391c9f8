#pragma once
#include <vector>

#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
struct TDUpgradeConf;

struct UpgradeLevel {
    ItemTypeEnum costType{}; // of the level above
    std::int64_t cost = 0;   // of this level
    float value = 0;         // what it gives; 0 for a price, which depends on the item
};

// The levels of an upgrade from 1, as the table of its class has them. None when no table has any.
std::vector<UpgradeLevel> LevelsOf(const TDUpgradeConf& upgrade, int mapIndex);
} // namespace game
