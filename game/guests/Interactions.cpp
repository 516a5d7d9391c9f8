#include "game/guests/Interactions.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "framework/core/EventSystem.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/EffectControl.h"
#include "game/ids/Define.h"
#include "game/ids/events/People.h"

namespace game {
void SitInteractionCtrller::OnCreate()
{
    Listen(Events::OnRoleStandUp, this, [this] { m_Sitting = false; });
}

void SitInteractionCtrller::OnTriggerStay(engine::Collider& other)
{
    if (m_Sitting || !FarmMgr::S().IsTriggerIdlePlayer(other.object()))
        return;
    m_Sitting = true;
    Send(Events::OnRoleSit, m_SitPoint);
}

void WallInteractionCtrller::OnTriggerEnter(engine::Collider& other)
{
    if (!FarmMgr::S().IsTriggerMovingPlayer(other.object()))
        return;
    const Vec3 from = other.position(), a = m_TrsSideA->position(), b = m_TrsSideB->position();
    const Vec3 jump = glm::distance(from, a) > glm::distance(from, b) ? a - b : b - a;
    Send(Events::OnRoleJump, m_TrsHighPoint->position().y, jump);
}

void PlayableInteractionCtrller::OnCreate()
{
    m_BuildCtrl = object().Find<InteractableBuildingCtrller>();
    m_InterPoints = object().FindAllBelow<PlayableInterMono>();
    Listen(Events::OnRoleStandUp, this, &PlayableInteractionCtrller::OnRoleStandUp);
}

// The zone is off at first, so that it doesn't react to a player who stands there when it appears.
void PlayableInteractionCtrller::OnEnable()
{
    const Ref<engine::Collider> zone = object().Find<engine::Collider>();
    if (!zone)
        return;
    zone->SetEnabled(false);
    engine::Delay(*this, 1, {zone.operator->(), [](engine::Collider* ready) { ready->SetEnabled(true); }}).Unscaled();
}

void PlayableInteractionCtrller::OnTriggerStay(engine::Collider& other)
{
    if (m_Playing || m_InterPoints.empty() || !FarmMgr::S().IsTriggerIdlePlayer(other.object()))
        return;
    if (m_BuildCtrl && !m_BuildCtrl->isReady())
        return;
    const Ref<PlayableInterMono> nearest = *std::ranges::min_element(
        m_InterPoints, {}, [&other](const auto& point) { return glm::distance(point->position(), other.position()); });
    m_Playing = true;
    Send(Events::OnRoleSit, Ref(nearest->object()), true, Ref(object()));
}

void PlayableInteractionCtrller::OnRoleStandUp(const Ref<SceneObject>& role)
{
    if (!std::exchange(m_Playing, false) || !role || !m_ExitPoint)
        return;
    role->SetPosition(m_ExitPoint->position() * Vec3(1, 0, 1));
    EffectControl::S().PlayPosEffect(Define::EFF_SMOKE, role->position() + Vec3(0, 0.3f, 0));
}
} // namespace game
