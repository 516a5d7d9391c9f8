#pragma once
#include "engine/base/Fields.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
// Coins lying on a quay, and the goods loaded there.
class BuildingMoneyItem : public engine::Object {
public:
    BuildingId buildingId{};
    std::int64_t money = 0;
    int num = 0;   // coin models in the pile, at most 240
    int cargo = 0; // pieces on the deck of the docked boat
    RECORD(BuildingMoneyItem, buildingId, money, num, cargo)
};

struct BuildingMoneyData {
    std::vector<BuildingMoneyItem> lstMoneyItems;
    RECORD(BuildingMoneyData, lstMoneyItems)

    BuildingMoneyItem& AddNewMoneyItem(BuildingId buildingId)
    {
        return FindOrAddRecord(lstMoneyItems, &BuildingMoneyItem::buildingId, buildingId);
    }
    void CleanData() { lstMoneyItems.clear(); }
};
} // namespace game
