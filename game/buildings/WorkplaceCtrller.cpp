#include "game/buildings/WorkplaceCtrller.h"

#include "game/records/PackMgr.h"
#include "game/roles/RoleWorkerCtrller.h"

namespace game {
bool WorkplaceCtrller::TakeIn(RoleWorkerCtrller& worker, WarehouseItemData& stock, int receiver, bool throwsSurplusAway)
{
    PackMgr& packs = PackMgr::S();
    if (!stock.IsFull() || throwsSurplusAway)
        if (const auto item = packs.PopPackItem(worker.workerId(), stock.type, receiver))
            stock.AddItem(*item);
    return packs.GetRolePackItemCurrent(worker.workerId(), stock.type) == 0;
}

bool WorkplaceCtrller::GiveOut(RoleWorkerCtrller& worker, WarehouseItemData& stock)
{
    PackMgr& packs = PackMgr::S();
    if (!packs.IsRolePackFull(worker.workerId()))
        if (const auto item = stock.PopItem(worker.entityID()))
            packs.AddRolePackItem(worker.workerId(), *item);
    return packs.IsRolePackFull(worker.workerId());
}
} // namespace game
