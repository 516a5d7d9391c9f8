#include "game/fields/GrassBendMgr.h"

#include <algorithm>
#include <cmath>

#include "game/buildings/FarmMgr.h"

namespace game {
using engine::Direction;

GrassBendMgr::Cell GrassBendMgr::CellOf(Vec3 place) const
{
    return {int(std::floor(place.x / radius)), int(std::floor(place.z / radius))};
}

void GrassBendMgr::OnStart()
{
    for (const Ref<SceneObject>& plant : object().children()) {
        m_cells[CellOf(plant->position())].push_back(int(m_plants.size()));
        m_plants.push_back({plant, plant->localRotation()});
    }
}

void GrassBendMgr::FindBent(Vec3 feet)
{
    const auto [x, z] = CellOf(feet);
    for (int i = 0; i < 9; ++i) // the cell itself and its neighbours
        if (const auto found = m_cells.find({x + i % 3 - 1, z + i / 3 - 1}); found != m_cells.end())
            for (const int plant : found->second)
                if (!std::exchange(m_plants[std::size_t(plant)].isBent, true))
                    m_bent.push_back(plant);
}

void GrassBendMgr::OnFrame(float seconds)
{
    constexpr float TILT = 0.38f, UPRIGHT = 1e-5f; // radians; so little isn't seen
    const Ref<SceneObject> player = FarmMgr::S().TrsPlayer();
    if (!player)
        return;
    const Vec3 feet = player->position() * Vec3(1, 0, 1);
    FindBent(feet);
    std::erase_if(m_bent, [&](int i) {
        Plant& plant = m_plants[std::size_t(i)];
        const Vec3 place = plant.object->position() * Vec3(1, 0, 1);
        const bool isNear = glm::distance(place, feet) < radius;
        const Vec3 axis = glm::cross(Vec3(0, 1, 0), Direction(feet, place));
        const Quat target = isNear && axis != Vec3(0) ? glm::angleAxis(TILT, axis) * plant.rest : plant.rest;
        const Quat turned = glm::slerp(plant.object->localRotation(), target, std::min(1.0f, seconds * lerpSpeed));
        const bool isUpright = !isNear && std::abs(glm::dot(turned, plant.rest)) > 1 - UPRIGHT;
        plant.object->SetLocalRotation(isUpright ? plant.rest : turned);
        plant.isBent = !isUpright;
        return isUpright;
    });
}
} // namespace game
