#pragma once
#include <optional>

#include "game/ids/Ids.h"
#include "game/records/PackData.h"

namespace game {
// What a building holds of one type.
class WarehouseItemData : public engine::Object {
public:
    ItemTypeEnum type{};
    std::vector<UnstackableItemData> lstUnstackItems; // the last is the top of the stack
    BuildingId buildId{};
    int maxNum = 0;
    RECORD(WarehouseItemData, type, lstUnstackItems, buildId, maxNum)

    int count() const { return int(lstUnstackItems.size()); }
    int GetRestSpace() const { return maxNum - count(); }
    bool IsFull() const { return count() >= maxNum; }
    bool IsNumOverLimit(int num) const { return maxNum < count() + num; }
    bool IsNumAvailable(int num) const; // negative: so many can be taken; else there is room for one

    void AddItem(UnstackableItemData item); // refused when full
    void AddItem(ItemTypeEnum itemType, int extraIndex) { AddItem({RoleId::NONE, itemType, extraIndex}); }
    std::optional<UnstackableItemData> PopItem(int requestId); // entity that asked for it, or -1 for nobody
    void UpdateMaxNum(int num);
};

struct WarehouseData {
    std::vector<WarehouseItemData> lstWareHouseData;
    RECORD(WarehouseData, lstWareHouseData)

    WarehouseItemData& AddWareHouseData(BuildingId buildId, ItemTypeEnum type, int initMax);
    WarehouseItemData* GetHouseItemData(BuildingId buildId, ItemTypeEnum type);
    bool IsWarehouseAvailable(BuildingId buildId, ItemTypeEnum type, int count);
    void CleanData() { lstWareHouseData.clear(); }
};
} // namespace game
