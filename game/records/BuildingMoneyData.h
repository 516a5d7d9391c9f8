#pragma once
#include "engine/base/Fields.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
// Coins lying on a quay.
class BuildingMoneyItem : public engine::Object {
public:
    BuildingId buildingId{};
    std::int64_t money = 0;
    int num = 0; // coin models in the pile, at most 240
    RECORD(BuildingMoneyItem, buildingId, money, num)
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
