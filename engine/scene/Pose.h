#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
// Local position and rotation. Objects that move in physics steps are drawn between their last two poses. Otherwise,
// ten frames per second would show no movement.
struct Pose {
    Vec3 position{0};
    Quat rotation = NO_ROTATION;
    bool operator==(const Pose&) const = default;

    static Pose Of(const SceneObject& object) { return {object.localPosition(), object.localRotation()}; }

    // A resting object keeps its exact pose. Otherwise it would count as moved, and its shadow would be redrawn.
    static Pose Between(const Pose& before, const Pose& now, float share)
    {
        if (before == now)
            return now;
        return {glm::mix(before.position, now.position, share), glm::slerp(before.rotation, now.rotation, share)};
    }

    void ApplyTo(SceneObject& object) const
    {
        object.SetLocalPosition(position);
        object.SetLocalRotation(rotation);
    }
};
} // namespace engine
