#include "game/people/PlayerMoveComponent.h"

#include <utility>

#include "engine/ui/Joystick.h"
#include "game/entities/GameCamMgr.h"
#include "game/ids/Define.h"
#include "game/roles/RoleBaseCtrller.h"

namespace game {
PlayerMoveComponent::PlayerMoveComponent(std::string joystickName, float walkSpdRatio)
    : m_JoystickName(std::move(joystickName)), m_WalkSpdRatio(walkSpdRatio)
{}

void PlayerMoveComponent::DoTick(float /*seconds*/)
{
    const engine::Stick stick = engine::Stick::Named(m_JoystickName);
    Vec3 input(0);
    if (const float push = glm::length(stick.axis); stick.isHeld && push > 0) {
        const float share = push < Define::PLAYER_JOYSTICK_RUN_THRESHOLD ? m_WalkSpdRatio : 1;
        input = Vec3(stick.axis.x, 0, stick.axis.y) / push * share;
        if (const auto camera = GameCamMgr::S().mainCam())
            input = engine::Euler({0, camera->object().localAngles().y, 0}) * input;
    }
    dynamic_cast<RoleBaseCtrller&>(*m_Owner).SetMoveInput(input);
}
} // namespace game
