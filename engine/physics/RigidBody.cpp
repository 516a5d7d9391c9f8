#include "engine/physics/RigidBody.h"

#include "engine/physics/Rays.h"
#include "engine/physics/Space.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
btTransform PoseOf(const Body& body)
{
    const Quat turn = glm::normalize(body.object().rotation());
    return btTransform(btQuaternion(turn.x, turn.y, turn.z, turn.w), ToBullet(body.position()));
}

// Wheels roll on every solid collider, except those of their own body.
struct WheelRaycaster : btVehicleRaycaster {
    explicit WheelRaycaster(const Body& owner) : body(owner) {}
    void* castRay(const btVector3& from, const btVector3& to, btVehicleRaycasterResult& result) override
    {
        const RayHit hit = CastRay(from, to, ~0u, Space::Solid, &body);
        if (!hit.state)
            return nullptr;
        result.m_hitPointInWorld = from.lerp(to, hit.share);
        result.m_hitNormalInWorld = hit.normal;
        result.m_distFraction = hit.share;
        return hit.state;
    }
    const Body& body;
};
} // namespace

RigidBody::RigidBody(Body& owner, btDiscreteDynamicsWorld& itsWorld) : m_body(owner), m_world(itsWorld) {}
RigidBody::~RigidBody() { Leave(); }

void RigidBody::Renew(Body& body)
{
    if (body.m_rigid)
        body.m_rigid->Leave();
}

void RigidBody::Leave()
{
    if (m_vehicle)
        m_world.removeVehicle(m_vehicle.get());
    if (m_rigid)
        m_world.removeRigidBody(m_rigid.get());
    m_vehicle = nullptr;
    m_rigid = nullptr;
}

btVector3 RigidBody::CentreOfMass(const Body& body)
{
    btVector3 sum(0, 0, 0);
    float weight = 0;
    for (const ColliderState* part : body.m_parts)
        if (!part->isTrigger && part->leaf) {
            const btVector3 size = part->high - part->low;
            const float volume = std::max(1e-6f, size.x() * size.y() * size.z());
            sum += (part->low + part->high) / 2 * volume;
            weight += volume;
        }
    return weight > 0 ? sum / weight : ToBullet(body.position());
}

void RigidBody::Build()
{
    Leave();
    while (m_shape.getNumChildShapes() > 0)
        m_shape.removeChildShapeByIndex(m_shape.getNumChildShapes() - 1);
    const btTransform pose = PoseOf(m_body);
    m_centre = btTransform(btMatrix3x3::getIdentity(), pose.invXform(CentreOfMass(m_body)));
    const btTransform toCentre = (pose * m_centre).inverse();
    for (const ColliderState* part : m_parts)
        m_shape.addChildShape(toCentre * part->pose(), part->shape.get());

    btVector3 inertia(1, 1, 1);
    if (!m_parts.empty())
        m_shape.calculateLocalInertia(m_body.mass, inertia);
    m_rigid = std::make_unique<btRigidBody>(m_body.mass, nullptr, &m_shape, inertia);
    m_rigid->setActivationState(DISABLE_DEACTIVATION);
    if (m_body.upright)
        m_rigid->setAngularFactor(0);
    const int layer = m_parts.empty() ? m_body.object().layerNumber() : m_parts.front()->layer;
    m_world.addRigidBody(m_rigid.get(), int(1u << layer), m_parts.empty() ? 0 : int(Space::collidingLayers(layer)));
    BuildWheels();
}

void RigidBody::Prepare(float seconds)
{
    std::vector<ColliderState*> parts;
    std::vector<const btCollisionShape*> shapes;
    for (ColliderState* part : m_body.m_parts)
        if (!part->isTrigger && part->leaf) {
            parts.push_back(part);
            shapes.push_back(part->shape.get());
        }
    if (!m_rigid || parts != m_parts || shapes != m_shapes) {
        m_parts = std::move(parts);
        m_shapes = std::move(shapes);
        Build();
    }
    m_rigid->setWorldTransform(PoseOf(m_body) * m_centre);
    m_rigid->setInterpolationWorldTransform(m_rigid->getWorldTransform());
    if (m_body.m_target) { // a dynamic body with a target gets there within this step, unless something is in the way
        const Vec3 movement = *m_body.m_target - m_body.position();
        m_body.m_velocity = Vec3(movement.x / seconds, m_body.m_velocity.y, movement.z / seconds);
    }
    m_rigid->setLinearVelocity(ToBullet(m_body.m_velocity));
    m_rigid->setAngularVelocity(ToBullet(m_body.m_angularVelocity));
    m_rigid->setDamping(1 - std::exp(-m_body.drag), 1 - std::exp(-m_body.angularDrag));
    m_rigid->applyCentralForce(ToBullet(std::exchange(m_body.m_force, Vec3(0))));
    m_rigid->applyTorque(ToBullet(std::exchange(m_body.m_torque, Vec3(0))));
    DriveWheels(seconds);
}

void RigidBody::Read()
{
    const btTransform pose = m_rigid->getWorldTransform() * m_centre.inverse();
    const btQuaternion turn = pose.getRotation();
    SceneObject& object = m_body.object();
    object.SetPosition(FromBullet(pose.getOrigin()));
    object.SetRotation(Quat(turn.w(), turn.x(), turn.y(), turn.z()));
    m_body.m_velocity = FromBullet(m_rigid->getLinearVelocity());
    m_body.m_angularVelocity = FromBullet(m_rigid->getAngularVelocity());
    if (m_body.m_target)
        m_body.m_velocity = Vec3(0, m_body.m_velocity.y, 0);
    for (std::size_t i = 0; i < m_wheels.size(); ++i)
        if (m_wheels[i])
            m_wheels[i]->m_roll = m_vehicle->getWheelInfo(int(i)).m_rotation;
}

void RigidBody::BuildWheels()
{
    m_wheels = m_body.object().FindAllBelow<Wheel>();
    std::erase_if(m_wheels, [](const Ref<Wheel>& wheel) { return !wheel->isActive(); });
    if (m_wheels.empty())
        return;
    m_raycaster = std::make_unique<WheelRaycaster>(m_body);
    btRaycastVehicle::btVehicleTuning tuning;
    m_vehicle = std::make_unique<btRaycastVehicle>(tuning, m_rigid.get(), m_raycaster.get());
    m_vehicle->setCoordinateSystem(0, 1, 2);
    const btTransform toCentre = (PoseOf(m_body) * m_centre).inverse();
    for (const Ref<Wheel>& wheel : m_wheels) {
        tuning.m_suspensionStiffness = wheel->stiffness;
        tuning.m_suspensionDamping = wheel->damping;
        tuning.m_suspensionCompression = wheel->damping;
        tuning.m_frictionSlip = wheel->grip;
        tuning.m_maxSuspensionTravelCm = wheel->travel * 100;
        const btVector3 top = toCentre * ToBullet(wheel->position()) + btVector3(0, wheel->travel, 0);
        m_vehicle->addWheel(top, {0, -1, 0}, {-1, 0, 0}, wheel->travel, wheel->radius, tuning, true).m_rollInfluence =
            0.1f;
    }
    m_world.addVehicle(m_vehicle.get());
}

void RigidBody::DriveWheels(float seconds)
{
    for (std::size_t i = 0; i < m_wheels.size(); ++i) {
        const Wheel* const wheel = m_wheels[i].get();
        const float radius = wheel ? wheel->radius : 1;
        m_vehicle->setSteeringValue(wheel ? glm::radians(wheel->steerAngle) : 0, int(i));
        m_vehicle->applyEngineForce(wheel ? wheel->motorTorque / radius : 0, int(i));
        m_vehicle->setBrake(wheel ? wheel->brakeTorque / radius * seconds : 0, int(i)); // Bullet brakes by impulses
    }
}
} // namespace engine
