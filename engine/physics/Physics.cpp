#include "engine/physics/Physics.h"

#include <algorithm>

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include "engine/physics/Bodies.h"
#include "engine/physics/Rays.h"
#include "engine/physics/TriggerEvents.h"
#include "engine/physics/Walk.h"
#include "engine/physics/Wheel.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace engine {
void StartPhysics()
{
    Classes<Component>::Add<BoxCollider, SphereCollider, CapsuleCollider, MeshCollider, ConvexCollider, Body, Wheel>();
    Frame::On(Stage::Physics, "bodies", Bodies::Step);
    Frame::On(Stage::TriggerEvents, "trigger notices", TriggerEvents::Send);
    Frame::On(Stage::Poses, "body poses", Bodies::InterpolatePoses);
    Frame::On(Stage::Restore, "body poses", Bodies::Restore);
}

void SetCollision(std::string_view layer, std::string_view other, bool collide)
{
    Space::SetCollision(Layers::Number(layer), Layers::Number(other), collide);
}

RayHit CastRay(const btVector3& from, const btVector3& to, std::uint32_t layerMask, unsigned kinds, const Body* except)
{
    const btTransform begin(btQuaternion::getIdentity(), from), end(btQuaternion::getIdentity(), to);
    std::vector<ColliderState*> along;
    Space::VisitAlong(from, to, kinds, [&](ColliderState& state) {
        if ((layerMask >> state.layer & 1) && !(except && state.body == except))
            along.push_back(&state);
    });
    std::ranges::sort(along, {}, &ColliderState::number); // if two are equally near, the older one is hit

    RayHit nearest;
    btCollisionWorld::ClosestRayResultCallback result(from, to);
    for (ColliderState* state : along) {
        const float before = result.m_closestHitFraction;
        btCollisionWorld::rayTestSingle(begin, end, &state->collisionObject, state->shape.get(), state->pose(), result);
        if (result.m_closestHitFraction < before)
            nearest = {state, result.m_closestHitFraction, result.m_hitNormalWorld};
    }
    return nearest;
}

std::optional<Hit> CastRay(Vec3 from, Vec3 direction, float length, std::uint32_t layerMask, Triggers triggers)
{
    const float size = glm::length(direction);
    if (!isFinite(from) || !(size > 0) || !std::isfinite(size) || !(length > 0))
        return std::nullopt;
    Space::SyncMovedColliders();
    const Vec3 ray = direction / size * std::min(length, 1e4f);
    const unsigned kinds = triggers == Triggers::Hit ? Space::All : Space::Solid;
    const RayHit hit = CastRay(ToBullet(from), ToBullet(from + ray), layerMask, kinds);
    if (!hit.state)
        return std::nullopt;
    return Hit{hit.state->collider, from + ray * hit.share, glm::length(ray) * hit.share};
}

std::optional<Hit> CastRay(Vec3 from, Vec3 direction, float length, const std::vector<std::string>& layers,
                           Triggers triggers)
{
    return CastRay(from, direction, length, Layers::Mask(layers), triggers);
}

std::optional<Hit> Sweep(Body& body, Vec3 movement)
{
    Space::SyncMovedColliders();
    return Walk::Ahead(body, movement);
}

namespace {
struct TriangleList : btTriangleCallback {
    TriangleList(SolidShape& made, const btTransform& at) : solid(made), pose(at) {}
    void processTriangle(btVector3* corners, int, int) override
    {
        for (int i = 0; i < 3; ++i) {
            solid.triangles.push_back(int(solid.points.size()));
            solid.points.push_back(FromBullet(pose * corners[i]));
        }
    }
    SolidShape& solid;
    const btTransform& pose;
};
} // namespace

static void AddBox(const btBoxShape& box, const btTransform& pose, SolidShape& solid)
{
    for (int i = 0; i < box.getNumVertices(); ++i) {
        btVector3 corner;
        box.getVertex(i, corner);
        solid.points.push_back(FromBullet(pose * corner));
    }
    solid.triangles = {0, 1, 2, 3, 2, 1, 4, 5, 6, 7, 6, 5, 0, 1, 4, 5, 4, 1,
                       2, 3, 6, 7, 6, 3, 0, 2, 4, 6, 4, 2, 1, 3, 5, 7, 5, 3};
}

// The directions that Bullet uses to build hulls.
struct Directions : btShapeHull {
    static constexpr int COUNT = 42;
    static const btVector3* all() { return getUnitSpherePoints(); }
};

static SolidShape SolidShapeOf(const ColliderState& state, bool isPointsOnly)
{
    const btCollisionShape& shape = *state.shape;
    SolidShape solid{state.layer, shape.isConvex()};
    if (!shape.isConvex()) {
        constexpr float FAR = 1e6f;
        TriangleList triangles(solid, state.pose());
        static_cast<const btConcaveShape&>(shape).processAllTriangles(&triangles, {-FAR, -FAR, -FAR}, {FAR, FAR, FAR});
        return solid;
    }
    if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE) {
        AddBox(static_cast<const btBoxShape&>(shape), state.pose(), solid);
        return solid;
    }
    if (isPointsOnly) {
        for (int i = 0; i < Directions::COUNT; ++i)
            solid.points.push_back(
                FromBullet(state.pose() *
                           static_cast<const btConvexShape&>(shape).localGetSupportingVertex(Directions::all()[i])));
        return solid;
    }
    btShapeHull hull(static_cast<const btConvexShape*>(&shape));
    hull.buildHull(0);
    for (int i = 0; i < hull.numVertices(); ++i)
        solid.points.push_back(FromBullet(state.pose() * hull.getVertexPointer()[i]));
    solid.triangles.assign(hull.getIndexPointer(), hull.getIndexPointer() + hull.numIndices());
    return solid;
}

std::vector<SolidShape> SolidShapes(std::uint32_t layerMask, std::uint32_t pointsOnly)
{
    Space::SyncMovedColliders();
    std::vector<SolidShape> solids;
    for (const ColliderState* state : Space::all(Space::StaticSolid))
        if (layerMask >> state->layer & 1)
            solids.push_back(SolidShapeOf(*state, pointsOnly >> state->layer & 1));
    return solids;
}
} // namespace engine
