#include "game/people/RoleStepsComponent.h"

#include <utility>

#include "framework/data/AudioMgr.h"
#include "game/ids/AudioID.h"
#include "game/nature/Surroundings.h"
#include "game/roles/RoleBaseCtrller.h"

namespace game {
// In the clips one foot lands at the begin and the other in the middle.
void RoleStepsComponent::DoTick(float)
{
    const auto& role = dynamic_cast<const RoleBaseCtrller&>(*m_Owner);
    const RoleStateEnum state = role.curStateMain();
    const bool isOnHisWay = state == RoleStateEnum::Walk || state == RoleStateEnum::Run;
    const Ref<engine::PlayingClip> gait = isOnHisWay ? role.animator().playing(RoleFSMComponent::WholeBody) : nullptr;
    const int foot = gait ? int(2 * gait->share()) : -1;
    if (std::exchange(m_foot, foot) == foot || foot < 0)
        return;
    if (!role.isRiding())
        AudioMgr::S().PlaySound(GroundSounds::At(m_Owner->position()));
    else if (foot == 0)
        AudioMgr::S().PlaySound(AudioID::RIDE);
}
} // namespace game
