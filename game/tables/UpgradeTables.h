#pragma once
#include <string>
#include <vector>

#include "game/tables/RowGroups.h"

namespace game {
// One upgrade: its class, name and icon, and what rises with it. Its levels stand in the table of its class.
struct TDUpgradeConf {
    int id = 0;
    std::string des; // shown as it is
    std::string handler;
    std::string bindUpgradeIds; // "7;9"
    std::string upgradeIcon;
    int commonAdUpgrade = 0; // above 0: may be offered for an ad whatever it costs
    int upgradeExp = 0;      // map experience a level
    ROW(TDUpgradeConf, id, des, handler, bindUpgradeIds, upgradeIcon, commonAdUpgrade, upgradeExp)

    std::vector<int> lstBindUpIds; // each gains a level, unpaid, when this one does
    void Reset();
};
using TDUpgradeConfTable = Table<TDUpgradeConf>;

// What an item sells for. The rows of an item, in the order of the file, are the levels of its price upgrade.
struct TDItemPriceUpgradeConf {
    int id = 0;
    int upgradeId = 0; // the item
    std::string sellVal;
    ROW(TDItemPriceUpgradeConf, id, upgradeId, sellVal)

    std::int64_t sellPrice = 0;
    void Reset();
};
struct TDItemPriceUpgradeConfTable : Table<TDItemPriceUpgradeConf> {
    static std::span<const TDItemPriceUpgradeConf* const> GetConfsByUpgradeId(int itemId)
    {
        return RowsWith<&TDItemPriceUpgradeConf::upgradeId>(itemId);
    }
    static std::int64_t GetPriceByLevel(int itemId, int level); // 10 where there is no row
};

// A step of the unlock process, complete when so many upgrades were made in all.
struct TDUnlockProcessConf {
    int id = 0, upCountNeed = 0;
    int unlockId = 0; // manager row of what it unlocks
    ROW(TDUnlockProcessConf, id, upCountNeed, unlockId)
};
using TDUnlockProcessConfTable = Table<TDUnlockProcessConf>;
} // namespace game
