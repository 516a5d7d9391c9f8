#pragma once
#include <string>

#include "game/roles/RoleComponent.h"

namespace game {
class BuildingTrigger;

// Converts the on-screen stick to a direction in the world, relative to the camera. Leads players who are stuck at an
// obstacle around it if the detour is short. If the stick is released just beside a pad, the player takes the last step
// onto it.
class PlayerMoveComponent : public RoleComponent {
public:
    PlayerMoveComponent(std::string joystickName, float walkSpdRatio);
    void DoTick(float seconds) override;
private:
    Vec3 SteerAroundObstacle(Vec3 input, float seconds);
    Vec3 StepOntoPad(float seconds);

    std::string m_JoystickName;
    float m_WalkSpdRatio;   // share of full speed while the stick is moved only a little
    Vec3 m_place{0};        // position at the last check for being stuck
    float m_age = 0;        // seconds since that check
    Vec3 m_detourTarget{0}; // destination behind the obstacle
    float m_detour = 0;     // seconds left to reach it
    bool m_isSteered = false;
    Ref<BuildingTrigger> m_pad; // the pad to step onto
    float m_patience = 0;       // seconds until giving that up
};
} // namespace game
