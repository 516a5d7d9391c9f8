#include "game/people/RoleFootstepsComponent.h"

#include <utility>

#include "framework/data/AudioMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/ids/AudioID.h"
#include "game/nature/EnvironmentSounds.h"
#include "game/roles/RoleBaseCtrller.h"

namespace game {
bool RoleFootstepsComponent::isHeard() const
{
    const Ref<SceneObject> player = m_earshot > 0 ? FarmMgr::S().TrsPlayer() : nullptr;
    return m_earshot == 0 || (player && glm::distance(player->position(), m_Owner->position()) < m_earshot);
}

void RoleFootstepsComponent::Play(std::string_view sound) const
{
    constexpr float NEAR = 1;
    if (m_earshot > 0)
        AudioMgr::S().PlaySound3D(sound, m_Owner->object(), NEAR, m_earshot);
    else
        AudioMgr::S().PlaySound(sound);
}

// In the clips, one foot lands at the start and the other halfway through.
void RoleFootstepsComponent::DoTick(float)
{
    if (!isHeard())
        return;
    const RoleStateEnum state = role().curStateMain();
    const bool isWalking = state == RoleStateEnum::Walk || state == RoleStateEnum::Run;
    const Ref<engine::PlayingClip> gait = isWalking ? role().animator().playing(RoleFSMComponent::WholeBody) : nullptr;
    const int foot = gait ? int(2 * gait->share()) : -1;
    if (std::exchange(m_foot, foot) == foot || foot < 0)
        return;
    if (!role().isRiding())
        Play(GroundSounds::At(m_Owner->position()));
    if (foot == 0 && (role().isRiding() || m_Owner->object().FindChild("cart")))
        Play(role().isRiding() ? AudioID::RIDE : AudioID::CART);
}
} // namespace game
