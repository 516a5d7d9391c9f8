#include "engine/physics/Body.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/physics/Bodies.h"
#include "engine/physics/Dynamics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Space.h"
#include "engine/scene/SceneObject.h"

namespace engine {
Body::Body() = default;

Body::~Body()
{
    for (ColliderState* part : m_parts)
        part->body = nullptr;
    Bodies::Leave(*this);
}

void Body::OnEnable()
{
    Bodies::Enter(*this);
    Space::RenewBelow(object());
}

void Body::OnDisable()
{
    Bodies::Leave(*this);
    Space::RenewBelow(object());
}

// Values that aren't finite would break the whole simulation.
static bool isRefused(const Body& body, Vec3 value, std::string_view what)
{
    if (!isFinite(value))
        WriteLog(LogKind::Warning, Format("ignored an invalid {0} for \"{1}\"", what, body.object().name()));
    return !isFinite(value);
}

void Body::MoveTo(Vec3 point)
{
    if (isRefused(*this, point, "target"))
        return;
    m_target = point;
    m_isWalker = true;
}

void Body::SetMotion(Motion next)
{
    if (motion == next)
        return;
    motion = next;
    m_isGrounded = false;
    if (isActive())
        Space::RenewBelow(object());
}

void Body::SetVelocity(Vec3 metresPerSecond)
{
    if (!isRefused(*this, metresPerSecond, "velocity"))
        m_velocity = metresPerSecond;
}

void Body::SetDrag(float linear, float angular)
{
    drag = linear;
    angularDrag = angular;
}

void Body::AddForce(Vec3 force, ForceMode mode)
{
    if (motion != Motion::Dynamic || isRefused(*this, force, "force"))
        return;
    const bool isByMass = mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange;
    const bool isSudden = mode == ForceMode::Impulse || mode == ForceMode::VelocityChange;
    m_force += force * (isByMass ? mass : 1.f) / (isSudden ? Clock::STEP : 1.f);
}

void Body::AddForce(Vec3 force, Vec3 at)
{
    AddForce(force);
    AddTorque(glm::cross(at - Dynamics::CentreOfMass(*this), force));
}

void Body::AddTorque(Vec3 torque)
{
    if (motion == Motion::Dynamic && !isRefused(*this, torque, "torque"))
        m_torque += torque;
}
} // namespace engine
