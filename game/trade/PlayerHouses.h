#pragma once
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/BuildingTrigger.h"
#include "game/signs/WorldBubble.h"

namespace game {
struct TDRoleConf;

// Where the player improves himself: who comes near is offered his upgrades.
class PlayerHouseCtrller : public BuildingCtrller {
    COMPONENT(PlayerHouseCtrller, BuildingCtrller, m_TriggerShow, m_SendData)
public:
    void Register(bool manualActive) override;
protected:
    void DoOnActivate(bool preload) override;
private:
    void OnUpgradeInfo(UpgradeId upgrade, std::int64_t paid) const;

    Ref<BuildingTrigger> m_TriggerShow;
    bool m_SendData = false; // tells analytics what he buys
    const TDRoleConf* m_Conf = nullptr;
};

// Takes what nobody else wants, the last piece first, and pays a little for it.
class RecycleHouseCtrller : public BuildingCtrller {
    COMPONENT(RecycleHouseCtrller, BuildingCtrller, m_TriggerFunc, m_TrsBin)
protected:
    void DoOnActivate(bool preload) override;
private:
    void Greet();
    void StayTriggerFunc();
    void DropIn(const Ref<SceneObject>& goods) const;

    Ref<BuildingTrigger> m_TriggerFunc;
    Ref<SceneObject> m_TrsBin; // its mouth
    Ref<WorldBubble> m_advice;
    float m_TickTriggerTime = 0; // seconds to the next piece
};
} // namespace game
