#pragma once
#include <vector>

#include "engine/physics/Body.h"
#include "framework/Engine.h"

namespace game {
// How a car answers to its pedals and its wheel. It only ever goes where it looks, and never faster than its cap.
class WheelDrive : public Component {
    COMPONENT(WheelDrive, Component, maxAngle, steeringLerp, steeringSpeedMax, minSpeed, maxSpeed)
public:
    void Move(float acceleration, float steering, float brake);            // -1 to 1 each; holds until the next call
    float speed() const { return m_speed; }                                // metres a second
    static std::vector<Ref<SceneObject>> WheelsOf(const SceneObject& car); // the front ones first

    float maxAngle = 35, steeringLerp = 8;                    // degrees at full lock; how quickly it turns
    float steeringSpeedMax = 12, minSpeed = 5, maxSpeed = 22; // km/h: before bends, behind others, and at most
protected:
    void OnCreate() override;
    void OnStep(float seconds) override;
private:
    void TurnWheels(float metres);

    Ref<engine::Body> m_Body;
    std::vector<Ref<SceneObject>> m_Wheels; // the front ones steer
    float m_acceleration = 0, m_steering = 0, m_brake = 1, m_CurrentSteering = 0, m_speed = 0, m_roll = 0;
};
} // namespace game
