#include "game/people/RolePassingComponent.h"

#include <algorithm>
#include <cmath>

#include "game/entities/EntityMgr.h"
#include "game/people/EmpWorkers.h"
#include "game/people/RoleSidestepComponent.h"

namespace game {
constexpr float SEES = 3.5f, LANE = 1; // metres

// Who comes towards him gets a lane of his own, in good time: each keeps to his right.
static float LaneFor(Vec3 way, Vec3 going, const RoleBaseCtrller& other)
{
    const Vec3 right = engine::RightOf(going);
    const float ahead = glm::dot(way, going), aside = glm::dot(way, right);
    if (ahead <= 0 || ahead > SEES || std::abs(aside) > LANE || glm::dot(other.moveDesire(), going) > -0.5f)
        return 0;
    return std::min(1.0f, LANE + aside) * (1 - ahead / SEES);
}

// To where he is seen: he may have stepped aside.
static Vec3 WayTo(const EmpCtrller& other, Vec3 from)
{
    const Ref<RoleSidestepComponent> steps = other.FindComponent<RoleSidestepComponent>();
    return (other.position() + (steps ? steps->aside() : Vec3(0)) - from) * Vec3(1, 0, 1);
}

// The nearer somebody is, the more. Straight ahead, or in the very same place, it is the right side that helps.
static Vec3 GoRound(Vec3 way, Vec3 going, bool isStanding)
{
    constexpr float BODY = 1, WITH_CART = 1.7f, AHEAD = 0.7f; // metres; share of the distance that lies ahead
    const float distance = glm::length(way);
    const float need = isStanding ? 2.5f * (1 - distance / WITH_CART) : 1 - distance / BODY;
    const bool isInTheWay = glm::dot(way, going) >= AHEAD * distance;
    return std::max(0.0f, need) * (isInTheWay ? engine::RightOf(going) : -way / distance);
}

Vec3 RolePassingComponent::Aside(Vec3 going) const
{
    const Vec3 here = m_Owner->position(), right = engine::RightOf(going);
    Vec3 aside(0);
    for (const Ref<EntityMonoBase>& entity : EntityMgr::S().entities()) {
        const bool isNear = entity && entity != m_Owner && glm::distance(entity->position(), here) < SEES + LANE;
        const Ref<EmpCtrller> other = isNear ? entity.As<EmpCtrller>() : nullptr;
        if (!other)
            continue;
        const Vec3 way = WayTo(*other, here);
        aside += LaneFor(way, going, *other) * right + GoRound(way, going, other->moveDesire() == Vec3(0));
    }
    aside -= going * glm::dot(aside, going);
    return aside / std::max(1.0f, glm::length(aside));
}

void RolePassingComponent::DoTick(float seconds)
{
    constexpr float LOOK = 0.1f; // seconds
    const Vec3 going = role().moveDesire();
    if (going == Vec3(0))
        return;
    if ((m_untilLook -= seconds) <= 0) {
        m_untilLook = LOOK;
        m_aside = Aside(going);
    }
    if (m_aside != Vec3(0))
        role().SetMoveDesire(engine::Direction(Vec3(0), going + m_aside));
}
} // namespace game
