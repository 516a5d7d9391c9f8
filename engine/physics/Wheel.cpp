#include "engine/physics/Wheel.h"

#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// Rebuilds the body with its current wheels.
static void Rebuild(const Wheel& wheel)
{
    if (const Ref<Body> body = wheel.object().FindAbove<Body>())
        RigidBody::Renew(*body);
}

void Wheel::OnEnable() { Rebuild(*this); }
void Wheel::OnDisable() { Rebuild(*this); }

Quat Wheel::wheelRotation() const
{
    return object().rotation() * glm::angleAxis(glm::radians(steerAngle), Vec3(0, 1, 0)) *
           glm::angleAxis(m_roll, Vec3(1, 0, 0));
}
} // namespace engine
