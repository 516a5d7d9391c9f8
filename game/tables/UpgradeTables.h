#pragma once
#include <string>
#include <vector>

#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/UpgradeKind.h"
#include "game/tables/RowGroups.h"

namespace game {
// An upgrade: its kind, name and icon, and the upgrades that rise with it. Its levels are in the table of its kind.
struct TDUpgradeConf {
    UpgradeId id{};
    std::string des; // language key of its name
    UpgradeKind handler{};
    std::string bindUpgradeIds; // "7;9"
    std::string upgradeIcon;
    int commonAdUpgrade = 0; // above 0: can be offered for an ad at any price
    int upgradeExp = 0;      // map experience per level
    ROW(TDUpgradeConf, id, des, handler, bindUpgradeIds, upgradeIcon, commonAdUpgrade, upgradeExp)

    std::vector<UpgradeId> lstBindUpIds; // each gains a free level when this one does
    void Reset();
};
using TDUpgradeConfTable = Table<TDUpgradeConf>;

// The selling price of an item. The rows of an item, in file order, are the levels of its price upgrade.
struct TDItemPriceUpgradeConf {
    int id = 0;
    ItemTypeEnum upgradeId{}; // the item
    std::string sellVal;
    ROW(TDItemPriceUpgradeConf, id, upgradeId, sellVal)

    std::int64_t sellPrice = 0;
    void Reset();
};
struct TDItemPriceUpgradeConfTable : Table<TDItemPriceUpgradeConf> {
    static std::span<const TDItemPriceUpgradeConf* const> GetConfsByUpgradeId(ItemTypeEnum itemId)
    {
        return RowsWith<&TDItemPriceUpgradeConf::upgradeId>(itemId);
    }
    static std::int64_t GetPriceByLevel(ItemTypeEnum itemId, int level); // 10 if there is no row
};

// A step of the unlock process, completed by a total number of upgrades.
struct TDUnlockProcessConf {
    int id = 0, upCountNeed = 0;
    BuildingId unlockId{}; // opens when the step is completed
    ROW(TDUnlockProcessConf, id, upCountNeed, unlockId)
};
using TDUnlockProcessConfTable = Table<TDUnlockProcessConf>;
} // namespace game
