#include "game/fields/GrassControl.h"

#include <utility>

#include "game/buildings/FarmMgr.h"

namespace game {
void GrassControl::OnFrame(float)
{
    const Ref<SceneObject> player = FarmMgr::S().TrsPlayer();
    const bool isIn = player && glm::distance(player->position(), position()) <= m_JudgeDistance;
    if (!std::exchange(m_PlayerIsIn, isIn) && !isIn)
        return;
    for (const Ref<engine::MeshRenderer>& grass : m_GrassRendererList)
        if (grass)
            grass->SetFeet(isIn ? player->position() : engine::MeshRenderer::NOBODY);
}
} // namespace game
