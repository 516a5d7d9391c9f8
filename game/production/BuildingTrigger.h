#pragma once
#include "engine/physics/Collider.h"
#include "framework/Engine.h"

namespace game {
// One of a building's zones: a box as large as its node, standing on the ground. It tells who comes, stays (once a
// physics step) and goes.
class BuildingTrigger : public Component {
    COMPONENT(BuildingTrigger, Component)
public:
    Run<engine::Collider&> onEnter, onStay, onExit;
protected:
    void OnCreate() override
    {
        auto& zone = object().Add<engine::BoxCollider>();
        zone.SetTrigger(true);
        zone.SetCenter({0, 0.5f, 0});
    }
    void OnTriggerEnter(engine::Collider& other) override { onEnter(other); }
    void OnTriggerStay(engine::Collider& other) override { onStay(other); }
    void OnTriggerExit(engine::Collider& other) override { onExit(other); }
};
} // namespace game
