#pragma once
#include "game/trade/OrderBoatCtrller.h"

namespace game {
// The place where a boat's loader is hired. The loader carries a factory's goods to the boat.
class OrderEmpCtrller : public BuildingCtrller {
    COMPONENT(OrderEmpCtrller, BuildingCtrller, m_WorkforBuilding, m_LastFactory, m_WorkerType, m_EmpWalkSpeed)
protected:
    void DoOnActivate(bool preload) override;
private:
    Ref<OrderBoatCtrller> m_WorkforBuilding;
    Ref<WorkplaceCtrller> m_LastFactory;
    ItemTypeEnum m_WorkerType{}; // the goods to carry
    float m_EmpWalkSpeed = 3;
};
} // namespace game
