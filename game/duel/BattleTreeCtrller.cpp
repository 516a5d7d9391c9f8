#include "game/duel/BattleTreeCtrller.h"

#include <algorithm>
#include <cmath>

#include "engine/render/MeshRenderer.h"
#include "engine/tween/Tween.h"
#include "framework/data/AudioMgr.h"
#include "game/entities/EffectControl.h"
#include "game/ids/AudioID.h"

namespace game {
void BattleTreeCtrller::SetLook(int look)
{
    for (const auto& part : object().FindAllBelow<engine::MeshRenderer>())
        part->SetModel(m_Looks.at(std::size_t(look)), part->shownNode());
}

int BattleTreeCtrller::DoOnChop(float share)
{
    const int steps = m_ObjStand->childCount();
    const int next = std::clamp(steps - int(std::ceil(share * float(steps))), m_step, steps);
    const int lost = next - std::exchange(m_step, next);
    const Vec3 middle = position() + Vec3(0, 1.1f, 0);
    engine::ShakeScale(object(), {.seconds = 0.2f, .strength = Vec3(0.15f), .vibrato = 5, .randomness = 0});
    EffectControl::S().PlayPosEffect(m_EffShakeName, middle);
    if (lost == 0)
        return 0;
    for (int i = 0; i < steps; ++i)
        m_ObjStand->child(i).SetActive(i == next);
    EffectControl::S().PlayPosEffect(next < steps ? m_EffPieceName : m_EffFallName, middle);
    AudioMgr::S().PlaySound(AudioID::AUDIO_BROKEN);
    AudioMgr::S().PlaySound(AudioID::CROWD_CLAP);
    return lost;
}
} // namespace game
