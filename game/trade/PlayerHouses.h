#pragma once
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/BuildingTrigger.h"

namespace game {
struct TDRoleConf;

// Where the player improves himself: who comes near is offered his upgrades.
class PlayerHouseCtrller : public BuildingCtrller {
    COMPONENT(PlayerHouseCtrller, BuildingCtrller, m_TriggerShow)
public:
    void Register(bool manualActive) override;
protected:
    void DoOnActivate(bool preload) override;
private:
    Ref<BuildingTrigger> m_TriggerShow;
    const TDRoleConf* m_Conf = nullptr;
};

// Takes what nobody else wants, the last piece first, and pays a little for it.
class RecycleHouseCtrller : public BuildingCtrller {
    COMPONENT(RecycleHouseCtrller, BuildingCtrller, m_TriggerFunc)
protected:
    void DoOnActivate(bool preload) override;
private:
    void StayTriggerFunc();

    Ref<BuildingTrigger> m_TriggerFunc;
    float m_TickTriggerTime = 0; // seconds to the next piece
};
} // namespace game
