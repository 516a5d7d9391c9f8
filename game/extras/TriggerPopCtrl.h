#pragma once
#include "engine/physics/Collider.h"
#include "framework/Engine.h"

namespace game {
// A spherical trigger zone with callbacks for colliders that enter and leave it.
class TriggerPopCtrl : public Component {
    COMPONENT(TriggerPopCtrl, Component)
public:
    void SetColliderSize(float metres) { object().FindOrAdd<engine::SphereCollider>().SetRadius(metres); }
    void SetActive(bool isOn) { object().FindOrAdd<engine::SphereCollider>().SetEnabled(isOn); }

    Run<engine::Collider&> onEnter, onExit;
protected:
    void OnCreate() override { object().FindOrAdd<engine::SphereCollider>().SetTrigger(true); }
    void OnTriggerEnter(engine::Collider& other) override { onEnter(other); }
    void OnTriggerExit(engine::Collider& other) override { onExit(other); }
};
} // namespace game
