#pragma once
#include "game/characters/RoleWorkerCtrller.h"

namespace game {
struct TDRoleConf;

// Whom the player steers. The scene is heard from where he stands.
class PlayerCtrller : public RoleWorkerCtrller {
    COMPONENT(PlayerCtrller, RoleWorkerCtrller)
public:
    void Register(bool manualActive) override;
    void OnDesotrySelf() override;
    void TickOnActive(float seconds) override;
    void CheckUpgradeSpd() override;
protected:
    void OnStep(float seconds) override;
private:
    void OnUpgradeInfo(const Args& args);
    void ComeBackFromBelow();

    int m_OffGroundCounter = 0; // frames below the world
    const TDRoleConf* m_Conf = nullptr;
    Ref<SceneObject> m_AudioListenerObj;
};
} // namespace game
