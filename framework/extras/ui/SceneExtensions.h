#pragma once
#include <functional>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "framework/Engine.h"

// Helpers that SceneObject has no single call for. Most apply to an object and everything below it.
namespace game {
struct SceneExtensions {
    static constexpr std::string_view STAY_KINEMATIC = "StayKinematic"; // a tag

    static void IterateSceneObject(SceneObject& object, const std::function<void(SceneObject&)>& call); // breadth first
    static void SwitchLayerRecursively(SceneObject& object, int newLayer, int oldLayer); // only parts on the old layer

    static bool IsMyChild(const SceneObject& above, const SceneObject& object); // at any depth
    static std::vector<Ref<SceneObject>> FindChildrenRecursively(SceneObject& object, std::string_view name);
    static void DestroyChildren(SceneObject& object);
    // Shows the pose of a clip at `share`, from 0 to 1, until something else plays.
    static void SampleAnim(engine::Animator& figure, const Asset<engine::Clip>& clip, float share, int layer = 0);

    // Despawns everything that was spawned from the same template; false if this wasn't spawned.
    static bool DespawnAllByPool(const SceneObject& instance);

    static void SetRigidBodiesKinematic(SceneObject& object, bool isKinematic); // except bodies with the tag
    static void SetColliderEnable(SceneObject& object, bool isEnabled);
    static void AddRigidBodiesForce(SceneObject& object, Vec3 force, engine::ForceMode mode);
    static void SetRigidBodiesDrag(SceneObject& object, float linear, float angular);

    static Vec3 GetMeshSize(const SceneObject& object);   // of its own model, along the world's axes; 0 without one
    static Vec3 GetMeshCenter(const SceneObject& object); // average centre of all active models, or its own position

    static void LookAtXZ(SceneObject& object, Vec3 point); // turns around the vertical axis only
    static Vec3 UIPosToScenePos(Vec3 flat, float depth);   // from the UI plane to the world, `depth` from the camera
    static float Pixel2DP(float pixels);                   // density-independent pixels, 160 per inch
    static float DP2Pixel(float units);
};
} // namespace game
