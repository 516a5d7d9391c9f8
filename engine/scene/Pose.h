#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
// Where something stands below its parent, and how it is turned. What moves in steps is drawn between the last two, or it
// would stop for a picture ten times a second.
struct Pose {
    Vec3 position{0};
    Quat rotation = NO_TURN;
    bool operator==(const Pose&) const = default;

    static Pose Of(const SceneObject& object) { return {object.localPosition(), object.localRotation()}; }

    // What rests stays exactly there: else it would count as moved, and get its shadow anew.
    static Pose Between(const Pose& before, const Pose& now, float share)
    {
        if (before == now)
            return now;
        return {glm::mix(before.position, now.position, share), glm::slerp(before.rotation, now.rotation, share)};
    }

    void Give(SceneObject& object) const
    {
        object.SetLocalPosition(position);
        object.SetLocalRotation(rotation);
    }
};
} // namespace engine
