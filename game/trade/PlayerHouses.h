#pragma once
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/BuildingTrigger.h"

namespace game {
struct TDRoleConf;

// The house that sells the player's own upgrades. It offers them when the player comes near.
class PlayerHouseCtrller : public BuildingCtrller {
    COMPONENT(PlayerHouseCtrller, BuildingCtrller, m_TriggerShow, m_SendData)
public:
    void Register(bool manualActive) override;
protected:
    void DoOnActivate(bool preload) override;
private:
    void OnUpgradeInfo(UpgradeId upgrade, std::int64_t paid) const;

    Ref<BuildingTrigger> m_TriggerShow;
    bool m_SendData = false; // reports the purchases to analytics
    const TDRoleConf* m_Conf = nullptr;
};

// Takes any goods, the last piece first, and pays a little for them.
class RecycleHouseCtrller : public BuildingCtrller {
    COMPONENT(RecycleHouseCtrller, BuildingCtrller, m_TriggerFunc, m_TrsBin)
protected:
    void DoOnActivate(bool preload) override;
private:
    void StayTriggerFunc();
    void DropIntoBin(const Ref<SceneObject>& goods) const;

    Ref<BuildingTrigger> m_TriggerFunc;
    Ref<SceneObject> m_TrsBin;   // the opening
    float m_TickTriggerTime = 0; // seconds to the next piece
};
} // namespace game
