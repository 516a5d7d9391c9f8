#pragma once
#include <optional>

#include "game/ids/Ids.h"
#include "game/records/PackData.h"

namespace game {
// A building's stock of one item type.
class WarehouseItemData : public engine::Object {
public:
    ItemTypeEnum type{};
    std::vector<UnstackableItemData> lstUnstackItems; // the last one is on top of the stack
    BuildingId buildId{};
    int maxNum = 0;
    RECORD(WarehouseItemData, type, lstUnstackItems, buildId, maxNum)

    int count() const { return int(lstUnstackItems.size()); }
    int GetRestSpace() const { return maxNum - count(); }
    bool IsFull() const { return count() >= maxNum; }
    bool IsNumOverLimit(int num) const { return maxNum < count() + num; }
    bool IsNumAvailable(int num) const; // negative: can this many be taken? Otherwise: is there room for at least one?

    void AddItem(UnstackableItemData item); // no-op when full
    void AddItem(ItemTypeEnum itemType, int extraIndex) { AddItem({RoleId::NONE, itemType, extraIndex}); }
    std::optional<UnstackableItemData> PopItem(int requestId); // id of the requesting entity, or -1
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
