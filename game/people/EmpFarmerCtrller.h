#pragma once
#include "game/people/EmpWorkers.h"

namespace game {
class RoleFarmTriggerComponent;

// Tends all fields of one crop: cuts plot after plot while they are ripe, and brings home what he can carry.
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
