#include "engine/physics/Collider.h"

#include "engine/physics/Space.h"
#include "engine/physics/TriggerEvents.h"

namespace engine {
Collider::Collider() : m_state(std::make_unique<ColliderState>()) { m_state->collider = this; }

Collider::~Collider()
{
    if (m_state->isPresent)
        Space::Leave(*this);
    TriggerEvents::Forget(*m_state);
}

void Collider::SetTrigger(bool isTrigger)
{
    trigger = isTrigger;
    Renew();
}

void Collider::SetCenter(Vec3 local)
{
    center = local;
    Renew();
}

void Collider::Renew() { Space::Renew(*this); }
void Collider::OnEnable() { Space::Enter(*this); }

void Collider::OnDisable()
{
    Space::Leave(*this);
    TriggerEvents::EndOverlaps(*m_state);
}

void Collider::OnDestroy() { TriggerEvents::SendRemainingExits(*m_state); }

void BoxCollider::SetSize(Vec3 metres)
{
    size = metres;
    Renew();
}

btCollisionShape* BoxCollider::MakeShape(Vec3 scale) const
{
    auto* const shape = new btBoxShape(ToBullet(glm::abs(size) * scale * 0.5f));
    shape->setMargin(0);
    return shape;
}

void SphereCollider::SetRadius(float metres)
{
    if (radius == metres)
        return;
    radius = metres;
    Renew();
}

btCollisionShape* SphereCollider::MakeShape(Vec3 scale) const
{
    return new btSphereShape(radius * std::max({scale.x, scale.y, scale.z}));
}

void CapsuleCollider::SetSize(float radiusMetres, float heightMetres)
{
    radius = radiusMetres;
    height = heightMetres;
    Renew();
}

btCollisionShape* CapsuleCollider::MakeShape(Vec3 scale) const
{
    const float thick = radius * std::max(scale.x, scale.z);
    return new btCapsuleShape(thick, std::max(0.f, height * scale.y - 2 * thick));
}

void MeshCollider::SetMesh(std::vector<Vec3> corners, std::vector<int> threeEach)
{
    points = std::move(corners);
    triangles = std::move(threeEach);
    Renew();
}

namespace {
struct MeshParts {
    std::vector<btVector3> points;
    std::vector<int> triangles;
    btTriangleIndexVertexArray mesh;

    btStridingMeshInterface* Describe()
    {
        btIndexedMesh indexed;
        indexed.m_numTriangles = int(triangles.size() / 3);
        indexed.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(triangles.data());
        indexed.m_triangleIndexStride = 3 * sizeof(int);
        indexed.m_numVertices = int(points.size());
        indexed.m_vertexBase = reinterpret_cast<const unsigned char*>(points.data());
        indexed.m_vertexStride = sizeof(btVector3);
        mesh.addIndexedMesh(indexed);
        return &mesh;
    }
};

// Keeps the data of a mesh alive, which Bullet only refers to.
struct MeshShape : btBvhTriangleMeshShape {
    explicit MeshShape(std::unique_ptr<MeshParts> made)
        : btBvhTriangleMeshShape(made->Describe(), true), parts(std::move(made))
    {}
    std::unique_ptr<MeshParts> parts;
    BT_DECLARE_ALIGNED_ALLOCATOR();
};
} // namespace

btCollisionShape* MeshCollider::MakeShape(Vec3 scale) const
{
    auto parts = std::make_unique<MeshParts>();
    for (const Vec3& point : points)
        parts->points.push_back(ToBullet(point * scale));
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3)
        if (std::all_of(&triangles[i], &triangles[i] + 3,
                        [&](int corner) { return corner >= 0 && corner < int(points.size()); }))
            parts->triangles.insert(parts->triangles.end(), &triangles[i], &triangles[i] + 3);
    return parts->triangles.empty() ? nullptr : new MeshShape(std::move(parts));
}

void ConvexCollider::SetPoints(std::vector<Vec3> corners)
{
    points = std::move(corners);
    Renew();
}

btCollisionShape* ConvexCollider::MakeShape(Vec3 scale) const
{
    if (points.empty())
        return nullptr;
    auto* const shape = new btConvexHullShape;
    for (const Vec3& point : points)
        shape->addPoint(ToBullet(point * scale), false);
    shape->recalcLocalAabb();
    shape->setMargin(0);
    return shape;
}
} // namespace engine
