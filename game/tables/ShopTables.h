#pragma once
#include "framework/data/Table.h"
#include "game/ids/Ids.h"

namespace game {
// Sells what its farmers bring; columns that end in UpId name rows of TDUpgradeConf.
struct TDShopConf {
    BuildingId id{};
    UpgradeId workerCountUpId{}, workerPackUpId{};
    int workerType = 0;
    ROW(TDShopConf, id, workerCountUpId, workerPackUpId, workerType)
};
using TDShopConfTable = Table<TDShopConf>;
} // namespace game
