#include "game/entities/Footprint.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

namespace game {
static std::vector<const Footprint*> s_all;

Footprint::Footprint(SceneObject& vehicle, Size size) : m_vehicle(vehicle), m_size(size) { s_all.push_back(this); }

Footprint::~Footprint() { std::erase(s_all, this); }

Footprint::Box Footprint::BoxAt(Vec3 place, float yaw) const
{
    const Vec3 ahead = engine::Euler({0, yaw, 0}) * Vec3(0, 0, 1);
    return {place + m_size.ahead * ahead, ahead, m_size};
}

// Two boxes stand apart when they do so along a side of one of them.
float Footprint::Depth(const Box& one, const Box& other)
{
    const auto reach = [](const Box& box, Vec3 along) {
        return box.size.length * std::abs(glm::dot(box.ahead, along)) +
               box.size.half * std::abs(glm::dot(engine::RightOf(box.ahead), along));
    };
    float least = std::numeric_limits<float>::max();
    for (const Vec3 side : {one.ahead, engine::RightOf(one.ahead), other.ahead, engine::RightOf(other.ahead)})
        least = std::min(least,
                         reach(one, side) + reach(other, side) - std::abs(glm::dot(other.middle - one.middle, side)));
    return least;
}

bool Footprint::mayBe(Vec3 place, float yaw) const
{
    constexpr float NOTHING = 0.001f; // metres
    constexpr float FAR = 7;          // metres: no two are so long
    return std::ranges::none_of(s_all, [&](const Footprint* other) {
        if (other == this || !other->m_vehicle || glm::distance(other->m_vehicle->position(), place) > FAR ||
            !other->m_vehicle->isActiveInScene())
            return false;
        const Box now = BoxAt(m_vehicle->position(), m_vehicle->angles().y), then = BoxAt(place, yaw);
        const Box his = other->BoxAt(other->m_vehicle->position(), other->m_vehicle->angles().y);
        return Depth(then, his) > std::max(0.0f, Depth(now, his)) + NOTHING;
    });
}

std::optional<float> Footprint::TurnPast(float metres, float turn) const
{
    const float yaw = m_vehicle->angles().y;
    for (const float way : {turn, 0.0f, -turn})
        if (mayBe(m_vehicle->position() + engine::Euler({0, yaw + way, 0}) * Vec3(0, 0, metres), yaw + way))
            return way;
    return std::nullopt;
}

// Between two of them he comes to stand in the middle.
Vec3 Footprint::WayOut(Vec3 place)
{
    constexpr float BODY = 0.4f; // metres
    Vec3 ways(0);
    int count = 0;
    for (const Footprint* const one : s_all) {
        if (!one->m_vehicle || !one->m_vehicle->isActiveInScene())
            continue;
        const Vec3 at = one->m_vehicle->ToLocal(place) - Vec3(0, 0, one->m_size.ahead);
        const float aside = one->m_size.half + BODY - std::abs(at.x),
                    along = one->m_size.length + BODY - std::abs(at.z);
        if (aside <= 0 || along <= 0)
            continue;
        ways += one->m_vehicle->rotation() *
                (aside < along ? Vec3(std::copysign(aside, at.x), 0, 0) : Vec3(0, 0, std::copysign(along, at.z)));
        ++count;
    }
    return ways / float(std::max(1, count));
}

Vec3 Footprint::StepPast(Vec3 place, Vec3 way)
{
    constexpr float SLOWEST = 0.4f; // a share of his speed
    const float now = glm::length(WayOut(place));
    for (const float turn : {0.0f, 30.0f, -30.0f, 60.0f, -60.0f, 90.0f, -90.0f}) {
        const Vec3 past = std::max(SLOWEST, std::cos(glm::radians(turn))) * (engine::Euler({0, turn, 0}) * way);
        if (glm::length(WayOut(place + past)) <= now)
            return past;
    }
    return Vec3(0);
}
} // namespace game
