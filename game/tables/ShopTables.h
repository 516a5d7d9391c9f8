#pragma once
#include "framework/data/Table.h"

namespace game {
// Sells what its farmers bring; columns that end in UpId name rows of TDUpgradeConf.
struct TDShopConf {
    int id = 0, workerCountUpId = 0, workerPackUpId = 0, workerType = 0;
    ROW(TDShopConf, id, workerCountUpId, workerPackUpId, workerType)
};
using TDShopConfTable = Table<TDShopConf>;
} // namespace game
