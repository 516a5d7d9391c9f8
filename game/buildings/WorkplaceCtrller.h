#pragma once
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/WorkerQueue.h"
#include "game/records/WarehouseData.h"

namespace game {
// Instructions for a new worker of a building.
struct Workplace {
    ItemTypeEnum type{}; // of the goods to bring
    Vec3 place{0};
    float maxSpeed = 3;
};

// A building where workers bring goods, fetch some, or both.
class WorkplaceCtrller : public BuildingCtrller {
    COMPONENT(WorkplaceCtrller, BuildingCtrller)
public:
    virtual Workplace workplaceOf(int worker) const = 0;
    // Where its workers fetch goods; null if there is nothing to fetch now.
    virtual Ref<WorkplaceCtrller> FindSupplier() const { return nullptr; }
    Ref<WorkerQueue> entrance() const { return m_entrance; }
    Ref<WorkerQueue> exit() const { return m_exit; }
protected:
    // Moves one piece from the worker's pack into the stock, or the other way. Removing and adding happen in one place,
    // so no piece can get lost. True when the worker is done: nothing left to unload, or a full pack.
    static bool UnloadPiece(RoleWorkerCtrller& worker, WarehouseItemData& stock, int receiver, bool throwsSurplusAway);
    static bool LoadPiece(RoleWorkerCtrller& worker, WarehouseItemData& stock);
    bool UnloadHelper(RoleWorkerCtrller& worker, WarehouseItemData& stock, bool throwsSurplusAway); // a manager pays
    void EnableManagerIncome();

    Ref<WorkerQueue> m_entrance, m_exit;
};
} // namespace game
