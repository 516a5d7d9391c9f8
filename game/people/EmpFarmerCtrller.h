#pragma once
#include "game/people/EmpWorkers.h"

namespace game {
class RoleFarmTriggerComponent;

// Harvests all fields of one crop plot by plot while they are ripe, and carries the crop to the store.
class EmpFarmerCtrller : public EmpCtrller {
    COMPONENT(EmpFarmerCtrller, EmpCtrller)
public:
    void Register(bool manualActive) override;
protected:
    Routine Work() override;
private:
    void OnFarmerHarvest(int count, int crop);

    Ref<RoleFarmTriggerComponent> m_Sickle;
};
} // namespace game
