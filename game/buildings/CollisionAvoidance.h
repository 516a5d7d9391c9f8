#pragma once
#include "engine/physics/Body.h"
#include "framework/Engine.h"

namespace game {
// How a driver reacts to others: trucks, vans and the player. All of them are solid, so they never overlap. The driver
// waits for whatever is in the way, and makes the player step aside. A timer resolves every jam: after waiting long
// enough, the driver moves on anyway, pushes the player away and slides along the rest. If that doesn't help, the
// vehicle becomes the heavier one until it has passed, so that the others give way.
class CollisionAvoidance {
public:
    CollisionAvoidance();

    // How many metres of this path are free, with a gap to the next obstacle.
    float FindFreeDistance(engine::Body& vehicle, Vec3 path, float gap, float seconds);
    Ref<SceneObject> ahead() const { return m_ahead; } // what blocks the way; null if nothing does
    bool isPlayerAhead() const;

    static bool isFree(Vec3 start, Vec3 next); // for a vehicle that enters the island there
private:
    float m_patience, m_waited = 0, m_free = 0; // seconds
    Ref<SceneObject> m_ahead;
};
} // namespace game
