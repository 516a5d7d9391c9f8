#include "game/fields/GrassControl.h"

#include <utility>

#include "game/buildings/FarmMgr.h"

namespace game {
using engine::MeshRenderer;

// Plants out of the player's reach don't react.
void GrassControl::OnFrame(float)
{
    constexpr float REACH = 2.2f;
    const Ref<SceneObject> player = FarmMgr::S().TrsPlayer();
    const bool isIn = player && glm::distance(player->position(), position()) <= m_JudgeDistance;
    if (!std::exchange(m_PlayerIsIn, isIn) && !isIn)
        return;
    const Vec3 feet = isIn ? player->position() : MeshRenderer::NO_FEET;
    for (const Ref<MeshRenderer>& grass : m_GrassRendererList)
        if (grass)
            grass->SetFeet(isIn && glm::distance(grass->position(), feet) < REACH ? feet : MeshRenderer::NO_FEET);
}
} // namespace game
