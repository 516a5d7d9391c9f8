#pragma once
#include "engine/physics/Collider.h"
#include "framework/Engine.h"

namespace game {
class EntityMonoBase;

enum class RoleFarmTriggerType { None, Seeding, Watering, Harvesting };

// The sphere in front of a character in which his tools reach something.
class RoleFarmTriggerCtrller : public Component {
    COMPONENT(RoleFarmTriggerCtrller, Component)
public:
    void BindToEntity(const EntityMonoBase& entity);
    void SetColRadius(float metres);
    void SetTriggerState(bool isOn);

    int ownerId = -1;
    RoleFarmTriggerType type = RoleFarmTriggerType::None; // what fields do when it touches them
    Run<engine::Collider&> onEnter, onExit;
protected:
    void OnTriggerEnter(engine::Collider& other) override { onEnter(other); }
    void OnTriggerExit(engine::Collider& other) override { onExit(other); }
};
} // namespace game
