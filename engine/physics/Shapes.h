#pragma once
#include "engine/physics/Space.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>

// Distances between colliders. Only for the files in this folder.
namespace engine {
// Calls visit(const btConvexShape&, const btTransform&) for the convex parts of a collider near a box. Huge boxes are
// cut down to the part nearby. Otherwise, distances to them would be too imprecise.
template <class Visit>
void VisitParts(const ColliderState& state, const btVector3& low, const btVector3& high, Visit&& visit);

struct Separation {
    float distance = 0;        // below 0: the rounded edges of capsules and spheres overlap
    btVector3 normal{0, 0, 0}; // from the second shape to the first, length 1
};
// False if they overlap too deeply to find a direction.
bool Measure(const btConvexShape& a, const btTransform& poseA, const btConvexShape& b, const btTransform& poseB,
             Separation& separation);
// For such overlaps: finds the shortest movement that separates them. Slower.
Separation MeasurePenetration(const btConvexShape& a, btTransform poseA, const btConvexShape& b,
                              const btTransform& poseB);

bool Touch(const ColliderState& a, const ColliderState& b);

namespace detail {
btBoxShape CutBox(const btBoxShape& box, btTransform& pose, const btVector3& low, const btVector3& high);

template <class Visit> struct TriangleVisitor : btTriangleCallback {
    TriangleVisitor(const btTransform& at, Visit& made) : pose(at), visit(made) {}
    void processTriangle(btVector3* corners, int, int) override
    {
        btTriangleShape triangle(corners[0], corners[1], corners[2]);
        triangle.setMargin(0);
        visit(triangle, pose);
    }
    const btTransform& pose;
    Visit& visit;
};
} // namespace detail

template <class Visit>
void VisitParts(const ColliderState& state, const btVector3& low, const btVector3& high, Visit&& visit)
{
    const btCollisionShape& shape = *state.shape;
    if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE) {
        btTransform pose = state.pose();
        const btBoxShape box = detail::CutBox(static_cast<const btBoxShape&>(shape), pose, low, high);
        visit(box, pose);
    } else if (shape.isConvex()) {
        visit(static_cast<const btConvexShape&>(shape), state.pose());
    } else {
        btVector3 localLow, localHigh;
        btTransformAabb(low, high, 0, state.pose().inverse(), localLow, localHigh);
        detail::TriangleVisitor<Visit> visitor(state.pose(), visit);
        static_cast<const btConcaveShape&>(shape).processAllTriangles(&visitor, localLow, localHigh);
    }
}
} // namespace engine
