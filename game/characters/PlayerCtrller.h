#pragma once
#include "game/characters/RoleBaseCtrller.h"

namespace game {
// Whom the player steers. The scene is heard from where he stands.
class PlayerCtrller : public RoleBaseCtrller {
    COMPONENT(PlayerCtrller, RoleBaseCtrller)
public:
    void Register(bool manualActive) override;
    void TickOnActive(float seconds) override;
    void OnDesotrySelf() override;
protected:
    void OnStep(float seconds) override;
private:
    int m_OffGroundCounter = 0; // frames below the world
    Ref<SceneObject> m_AudioListenerObj;
};
} // namespace game
