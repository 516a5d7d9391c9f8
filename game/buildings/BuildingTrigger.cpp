#include "game/buildings/BuildingTrigger.h"

#include "engine/physics/Collider.h"
#include "engine/tween/Tween.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/FarmMgr.h"

namespace game {
static bool isPlayer(const engine::Collider& other) { return FarmMgr::S().IsTriggerPlayer(other.object()); }

bool BuildingTrigger::isIslandVisible() { return UIMgr::S().openDialogCount() == 0; }

void BuildingTrigger::OnCreate()
{
    auto& zone = object().Add<engine::BoxCollider>();
    zone.SetTrigger(true);
    zone.SetCenter({0, 0.5f, 0});
}

void BuildingTrigger::Switch(bool isTrigger, bool isOn)
{
    for (const auto& component : object().components())
        if (auto* const collider = dynamic_cast<engine::Collider*>(component.get());
            collider && collider->isTrigger() == isTrigger)
            collider->SetEnabled(isOn);
}

void BuildingTrigger::ActivateAfter(float seconds)
{
    SetTriggerState(false);
    engine::Delay(*this, seconds, {this, [this] { SetTriggerState(true); }});
}

void BuildingTrigger::OnTriggerEnter(engine::Collider& other)
{
    if (!isPlayer(other))
        return;
    m_hasPlayer = true;
    onEnter();
}

void BuildingTrigger::OnTriggerStay(engine::Collider& other)
{
    if (isPlayer(other))
        onStay();
    if (FarmMgr::S().IsTriggerIdlePlayer(other.object()) && isIslandVisible())
        onIdle();
}

void BuildingTrigger::OnTriggerExit(engine::Collider& other)
{
    if (!isPlayer(other))
        return;
    m_hasPlayer = false;
    onExit();
}
} // namespace game
