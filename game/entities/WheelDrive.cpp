#include "game/entities/WheelDrive.h"

#include <algorithm>
#include <cmath>

namespace game {
constexpr float KMH = 3.6f; // km/h in a metre per second

void Wheels::FindOn(const SceneObject& car)
{
    for (const std::string_view name : {"TrsWheelFL", "TrsWheelFR", "TrsWheelRL", "TrsWheelRR"})
        if (const Ref<SceneObject> wheel = car.FindChild(name))
            m_wheels.push_back(wheel);
}

void Wheels::Turn(float degrees, float steering)
{
    m_roll = std::fmod(m_roll + degrees, 360.0f);
    for (std::size_t i = 0; i < m_wheels.size(); ++i)
        m_wheels[i]->SetLocalAngles({m_roll, i < 2 ? steering : 0, 0});
}

void WheelDrive::OnCreate()
{
    m_Body = object().Find<engine::Body>();
    m_Wheels.FindOn(object());
}

void WheelDrive::Move(float acceleration, float steering, float brake)
{
    m_acceleration = acceleration;
    m_steering = steering;
    m_brake = brake;
}

void WheelDrive::OnStep(float seconds)
{
    constexpr float DEGREES_A_METRE = 220;                   // rotation of a wheel
    constexpr float MOTOR = 4, BRAKES = 9, WHEELBASE = 1.5f; // m/s², metres
    m_speed += m_acceleration * MOTOR * seconds;
    const float slower = m_brake * BRAKES * seconds;
    m_speed = std::abs(m_speed) <= slower ? 0 : m_speed - std::copysign(slower, m_speed);
    m_speed = std::clamp(m_speed, -maxSpeed / KMH, maxSpeed / KMH);
    m_CurrentSteering += (m_steering - m_CurrentSteering) * std::min(1.0f, seconds * steeringLerp);
    const float metres = m_speed * seconds;
    const float turn = glm::degrees(metres / WHEELBASE * std::tan(glm::radians(m_CurrentSteering * maxAngle)));
    object().SetAngles({0, object().angles().y + turn, 0});
    m_Body->MoveTo(position() + object().forward() * metres);
    m_Wheels.Turn(DEGREES_A_METRE * metres, m_CurrentSteering * maxAngle);
}
} // namespace game
