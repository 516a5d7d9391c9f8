#pragma once
#include <string>

#include "game/roles/RoleComponent.h"

namespace game {
class BuildingTrigger;

// Turns the stick on the screen into a direction in the world, as the camera sees it. Who runs on the spot before a bush
// or between two of them is led around, where that is a short way. Who lets go just beside a frame takes the last step.
class PlayerMoveComponent : public RoleComponent {
public:
    PlayerMoveComponent(std::string joystickName, float walkSpdRatio);
    void DoTick(float seconds) override;
private:
    Vec3 WayAround(Vec3 input, float seconds);
    Vec3 LastStep(float seconds);

    std::string m_JoystickName;
    float m_WalkSpdRatio; // of full speed, for a stick that is hardly moved
    Vec3 m_place{0};      // where he was when it was last asked whether he gets on
    float m_age = 0;      // seconds since then
    Vec3 m_beyond{0};     // the place behind the obstacle
    float m_detour = 0;   // seconds for which he is led there
    bool m_isSteered = false;
    Ref<BuildingTrigger> m_frame; // to which he goes on
    float m_patience = 0;         // seconds until he leaves it
};
} // namespace game
