#pragma once
#include <optional>
#include <vector>

#include "engine/physics/Physics.h"
#include "engine/physics/Shapes.h"

namespace engine {
// One step of a body that is moved by MoveTo(): sweep, slide, fall.
class Walk {
public:
    static bool isDue(const Body& body); // it has a target, or no ground to stand on
    static void Step(Body& body, float seconds);
    static std::optional<Hit> Ahead(Body& body, Vec3 movement); // doesn't move the body
private:
    struct SweepHit {
        float share = 1; // of the movement
        btVector3 normal{0, 0, 0};
    };

    explicit Walk(Body& body) : m_body(body) {}
    void FindObstacles(float reach);
    template <class Visit> void VisitPairs(const btVector3& movement, Visit&& visit) const;
    void ResolveOverlaps();
    SweepHit Sweep(const btVector3& movement) const;
    void Slide(btVector3 movement);
    void Fall(float seconds);

    Body& m_body;
    btVector3 m_offset{0, 0, 0}; // its movement so far in this step
    std::vector<ColliderState*> m_solids, m_obstacles;
};
} // namespace engine
