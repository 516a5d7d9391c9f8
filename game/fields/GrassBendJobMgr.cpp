#include "game/fields/GrassBendJobMgr.h"

#include <algorithm>
#include <cmath>

#include "game/entities/EntityMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/roles/RoleBaseCtrller.h"

namespace game {
using engine::Direction;

GrassBendJobMgr::Cell GrassBendJobMgr::CellOf(Vec3 place) const
{
    return {int(std::floor(place.x / radius)), int(std::floor(place.z / radius))};
}

void GrassBendJobMgr::OnStart()
{
    for (const Ref<SceneObject>& plant : object().children())
        AddGrass(plant);
}

void GrassBendJobMgr::AddGrass(const Ref<SceneObject>& plant)
{
    m_cells[CellOf(plant->position())].push_back(int(m_plants.size()));
    m_plants.push_back({plant, plant->localRotation()});
}

void GrassBendJobMgr::AddRole(const Ref<SceneObject>& walker)
{
    if (std::ranges::find(m_extraWalkers, walker) == m_extraWalkers.end())
        m_extraWalkers.push_back(walker);
}

void GrassBendJobMgr::AddBentPlants(Vec3 feet)
{
    const auto [x, z] = CellOf(feet);
    for (int i = 0; i < 9; ++i) // the cell itself and its neighbours
        if (const auto found = m_cells.find({x + i % 3 - 1, z + i / 3 - 1}); found != m_cells.end())
            for (const int plant : found->second)
                if (!std::exchange(m_plants[std::size_t(plant)].isBent, true))
                    m_bent.push_back(plant);
}

void GrassBendJobMgr::FindWalkers()
{
    m_TrsRoles = m_extraWalkers;
    for (const Ref<EntityMonoBase>& entity : EntityMgr::S().entities())
        if (entity && GameCamMgr::S().isInView(entity->position()) && entity.As<RoleBaseCtrller>())
            m_TrsRoles.emplace_back(entity->object());
}

Vec3 GrassBendJobMgr::BendAxisAt(Vec3 place) const
{
    for (const Vec3 feet : m_feet)
        if (glm::distance(place, feet) < radius)
            return glm::cross(Vec3(0, 1, 0), Direction(feet, place));
    return Vec3(0);
}

void GrassBendJobMgr::OnFrame(float seconds)
{
    constexpr float TILT = 0.38f, UPRIGHT = 1e-5f; // radians; a difference too small to see
    constexpr float SEARCH_INTERVAL = 0.5f;        // seconds between two searches for walkers
    if ((m_untilSearch -= seconds) <= 0) {
        m_untilSearch = SEARCH_INTERVAL;
        FindWalkers();
    }
    m_feet.clear();
    for (const Ref<SceneObject>& role : m_TrsRoles)
        if (role)
            AddBentPlants(m_feet.emplace_back(role->position() * Vec3(1, 0, 1)));
    std::erase_if(m_bent, [&](int i) {
        Plant& plant = m_plants[std::size_t(i)];
        const Vec3 axis = BendAxisAt(plant.object->position() * Vec3(1, 0, 1));
        const Quat target = axis != Vec3(0) ? glm::angleAxis(TILT, axis) * plant.rest : plant.rest;
        const Quat turned = glm::slerp(plant.object->localRotation(), target, std::min(1.0f, seconds * lerpSpd));
        const bool isUpright = axis == Vec3(0) && std::abs(glm::dot(turned, plant.rest)) > 1 - UPRIGHT;
        plant.object->SetLocalRotation(isUpright ? plant.rest : turned);
        plant.isBent = !isUpright;
        return isUpright;
    });
}
} // namespace game
