#include "game/records/WarehouseData.h"

#include "framework/core/EventSystem.h"
#include "game/ids/events/Stores.h"
#include "game/ids/events/Unhandled.h"

namespace game {
bool WarehouseItemData::IsNumAvailable(int num) const { return num < 0 ? count() + num >= 0 : !IsFull(); }

void WarehouseItemData::AddItem(UnstackableItemData item)
{
    if (IsFull())
        return;
    lstUnstackItems.push_back(item);
    Send(Events::OnWarehouseDataUpdated, buildId, item, true);
}

std::optional<UnstackableItemData> WarehouseItemData::PopItem(int requestId)
{
    if (requestId >= 0)
        Send(Events::RequestItemFromWarehouse, buildId, type, requestId);
    if (lstUnstackItems.empty())
        return {};
    const UnstackableItemData item = lstUnstackItems.back();
    lstUnstackItems.pop_back();
    Send(Events::OnWarehouseDataUpdated, buildId, item, false, requestId);
    return item;
}

void WarehouseItemData::UpdateMaxNum(int num)
{
    maxNum = num;
    Send(Events::OnWarehouseDataUpdated, buildId);
}

WarehouseItemData* WarehouseData::GetHouseItemData(BuildingId buildId, ItemTypeEnum type)
{
    for (auto& stock : lstWareHouseData)
        if (stock.buildId == buildId && stock.type == type)
            return &stock;
    return nullptr;
}

WarehouseItemData& WarehouseData::AddWareHouseData(BuildingId buildId, ItemTypeEnum type, int initMax)
{
    if (!GetHouseItemData(buildId, type)) {
        WarehouseItemData& stock = lstWareHouseData.emplace_back();
        stock.type = type;
        stock.buildId = buildId;
        stock.maxNum = initMax;
        Send(Events::OnWarehouseChange, buildId);
    }
    return *GetHouseItemData(buildId, type); // look it up again: a listener may have added records
}

bool WarehouseData::IsWarehouseAvailable(BuildingId buildId, ItemTypeEnum type, int count)
{
    const WarehouseItemData* stock = GetHouseItemData(buildId, type);
    return stock && stock->IsNumAvailable(count);
}
} // namespace game
