#include "game/roles/RoleFarmTriggerCtrller.h"

#include <string>

#include "game/entities/EntityMonoBase.h"

namespace game {
using engine::SphereCollider;

void RoleFarmTriggerCtrller::BindToEntity(const EntityMonoBase& entity)
{
    ownerId = entity.entityID();
    object().SetName(std::to_string(ownerId));
    object().SetParent(entity.object(), engine::Keep::Local);
    object().SetLocalPosition({0, 0.2f, 0.7f});
}

void RoleFarmTriggerCtrller::SetColRadius(float metres) { object().Find<SphereCollider>()->SetRadius(metres); }
void RoleFarmTriggerCtrller::SetTriggerState(bool isOn) { object().Find<SphereCollider>()->SetEnabled(isOn); }
} // namespace game
