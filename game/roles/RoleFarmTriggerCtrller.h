#pragma once
#include "engine/physics/Collider.h"
#include "framework/Engine.h"

namespace game {
class EntityMonoBase;

enum class RoleFarmTriggerType { None, Seeding, Watering, Harvesting };

// The sphere in front of a character that is within reach of their tools.
class RoleFarmTriggerCtrller : public Component {
    COMPONENT(RoleFarmTriggerCtrller, Component)
public:
    void BindToEntity(const EntityMonoBase& entity);
    void SetColRadius(float metres);
    void SetTriggerState(bool isOn);

    int ownerId = -1;
    RoleFarmTriggerType type = RoleFarmTriggerType::None; // what happens to fields it touches
    Run<engine::Collider&> onEnter, onExit;
protected:
    void OnTriggerEnter(engine::Collider& other) override { onEnter(other); }
    void OnTriggerExit(engine::Collider& other) override { onExit(other); }
};
} // namespace game
