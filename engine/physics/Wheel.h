#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Body;

// A wheel with a spring, which carries the dynamic body above it. Its object is at the centre of the wheel.
class Wheel : public Component {
    COMPONENT(Wheel, Component, radius, travel, stiffness, damping, grip)
public:
    float steerAngle = 0;                   // degrees, to the right
    float motorTorque = 0, brakeTorque = 0; // newton metres

    Quat wheelRotation() const; // in the world, including steering and rolling
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    friend struct RigidBody;

    float radius = 0.35f;
    float travel = 0.2f;               // maximum travel of the spring in metres
    float stiffness = 30, damping = 3; // per kilogram of load
    float grip = 2;

    float m_roll = 0; // radians
};
} // namespace engine
