#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Body;

// Carries the dynamic body above it, on a spring. Its object stands in the middle of the wheel.
class Wheel : public Component {
    COMPONENT(Wheel, Component, radius, travel, stiffness, damping, grip)
public:
    float steerAngle = 0;                   // degrees, to the right
    float motorTorque = 0, brakeTorque = 0; // newton metres

    Quat wheelRotation() const; // in the world, steered and rolled
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    friend struct Rigid;

    float radius = 0.35f;
    float travel = 0.2f;               // metres that the spring gives at most
    float stiffness = 30, damping = 3; // per kilogram that it carries
    float grip = 2;

    float m_roll = 0; // radians
};
} // namespace engine
