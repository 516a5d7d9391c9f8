#pragma once

namespace game {
// Kinds of upgrades, under the names that the upgrade table uses. Each kind has a table of levels (UpgradeLevels.cpp),
// and a text and an effect (UpgradeHandler.cpp).
enum class UpgradeKind {
    None,
    WorkerCountUpHandler,
    BackpackUpHandler,
    WarehouseUpHandler,
    WorkerToolUpHandler,
    MoveSpdUpHandler,
    CoinIncomeUpHandler,
    GemIncomeUpHandler,
    ProdSpdUpHandler,
    ItemPriceHandler
};
} // namespace game
