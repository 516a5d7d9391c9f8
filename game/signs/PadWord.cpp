#include "game/signs/PadWord.h"

#include <algorithm>
#include <cmath>

#include "engine/tween/Tween.h"
#include "engine/ui/Text.h"
#include "game/entities/GameCamMgr.h"

namespace game {
// Faces the camera, which never turns, so the word is readable however its building is rotated.
void PadWord::OnStart()
{
    if (const Ref<SceneObject> rig = GameCamMgr::S().object().Child("rig"))
        object().SetAngles({90, rig->angles().y, 0});
}

void PadWord::ShowIn(float seconds)
{
    m_Label->object().SetActive(false);
    engine::Delay(*this, seconds, {this, [this] { m_Label->object().SetActive(true); }});
}

// How far the word must move sideways to be clear of the player, in canvas units. The body covers the canvas above the
// feet.
float PadWord::RoomBeside(Vec2 feet) const
{
    constexpr float BODY = 32, HEIGHT = 150; // half the player's width; how much of the ground the player hides
    const float y = m_Label->object().localPosition().y, half = m_Label->size().y / 2;
    const float width = std::min(m_Label->object().Find<engine::Text>()->preferredWidth(), m_Label->size().x);
    const float missing = width / 2 + BODY - std::abs(feet.x);
    const bool isHidden = missing > 0 && feet.y < y + half && feet.y + HEIGHT > y - half;
    return isHidden ? std::copysign(missing, -feet.x) : 0;
}

void PadWord::OnFrame(float seconds)
{
    constexpr float MOVES_A_SECOND = 10;
    const Ref<SceneObject> player = GameCamMgr::S().player();
    if (!player || !GameCamMgr::S().isInView(position()))
        return;
    const float missing = RoomBeside(Vec2(object().ToLocal(player->position()))) - m_Label->place().x;
    if (std::abs(missing) > 0.5f)
        m_Label->SetPlace(m_Label->place() + Vec2(missing * std::min(1.0f, MOVES_A_SECOND * seconds), 0));
}
} // namespace game
