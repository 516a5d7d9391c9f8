#pragma once
#include "framework/data/Table.h"
#include "game/ids/Ids.h"

namespace game {
// A shop that sells what its farmers bring. Columns ending in UpId refer to rows of TDUpgradeConf.
struct TDShopConf {
    BuildingId id{};
    UpgradeId workerCountUpId{}, workerPackUpId{};
    int workerType = 0;
    ROW(TDShopConf, id, workerCountUpId, workerPackUpId, workerType)
};
using TDShopConfTable = Table<TDShopConf>;
} // namespace game
