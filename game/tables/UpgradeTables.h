#pragma once
#include <string>
#include <vector>

#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/UpgradeKind.h"
#include "game/tables/RowGroups.h"

namespace game {
// One upgrade: its class, name and icon, and what rises with it. Its levels stand in the table of its class.
struct TDUpgradeConf {
    UpgradeId id{};
    std::string des; // shown as it is
    UpgradeKind handler{};
    std::string bindUpgradeIds; // "7;9"
    std::string upgradeIcon;
    int commonAdUpgrade = 0; // above 0: may be offered for an ad whatever it costs
    int upgradeExp = 0;      // map experience a level
    ROW(TDUpgradeConf, id, des, handler, bindUpgradeIds, upgradeIcon, commonAdUpgrade, upgradeExp)

    std::vector<UpgradeId> lstBindUpIds; // each gains a level, unpaid, when this one does
    void Reset();
};
using TDUpgradeConfTable = Table<TDUpgradeConf>;

// What an item sells for. The rows of an item, in the order of the file, are the levels of its price upgrade.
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
    static std::int64_t GetPriceByLevel(ItemTypeEnum itemId, int level); // 10 where there is no row
};

// A step of the unlock process, complete when so many upgrades were made in all.
struct TDUnlockProcessConf {
    int id = 0, upCountNeed = 0;
    BuildingId unlockId{}; // what it unlocks
    ROW(TDUnlockProcessConf, id, upCountNeed, unlockId)
};
using TDUnlockProcessConfTable = Table<TDUnlockProcessConf>;
} // namespace game
