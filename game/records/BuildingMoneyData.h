#pragma once
#include "engine/base/Fields.h"
#include "game/records/FindRecord.h"

namespace game {
// The coins that lie on a quay.
class BuildingMoneyItem : public engine::Object {
public:
    int buildingId = 0;
    std::int64_t money = 0;
    int num = 0; // coin models in the heap, at most 240
    RECORD(BuildingMoneyItem, buildingId, money, num)
};

struct BuildingMoneyData {
    std::vector<BuildingMoneyItem> lstMoneyItems;
    RECORD(BuildingMoneyData, lstMoneyItems)

    BuildingMoneyItem& AddNewMoneyItem(int buildingId);
    void CleanData() { lstMoneyItems.clear(); }
};

inline BuildingMoneyItem& BuildingMoneyData::AddNewMoneyItem(int buildingId)
{
    if (BuildingMoneyItem* pile = FindRecord(lstMoneyItems, &BuildingMoneyItem::buildingId, buildingId))
        return *pile;
    lstMoneyItems.emplace_back().buildingId = buildingId;
    return lstMoneyItems.back();
}
} // namespace game
