#pragma once
#include <functional>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "framework/Engine.h"

// What SceneObject has no single call for. All of it reaches a thing with all below it.
namespace game {
struct SceneExtensions {
    static constexpr std::string_view STAY_KINEMATIC = "StayKinematic"; // a tag

    static void IterateSceneObject(SceneObject& object, const std::function<void(SceneObject&)>& call); // nearest first
    static void SwitchLayerRecursively(SceneObject& object, int newLayer, int oldLayer); // only what is on the old one

    static bool IsMyChild(const SceneObject& above, const SceneObject& object); // however far below
    static std::vector<Ref<SceneObject>> FindChildrenRecursively(SceneObject& object, std::string_view name);
    static void DestroyChildren(SceneObject& object);
    // A pose out of a clip, from 0 to 1; it stays until something else plays.
    static void SampleAnim(engine::Animator& figure, const Asset<engine::Clip>& clip, float share, int layer = 0);

    // Gives back what was spawned from the same template as this; false when it wasn't spawned.
    static bool DespawnAllByPool(const SceneObject& instance);

    static void SetRigidBodiesKinematic(SceneObject& object, bool isKinematic); // but for what bears the tag
    static void SetColliderEnable(SceneObject& object, bool isEnabled);
    static void AddRigidBodiesForce(SceneObject& object, Vec3 force, engine::ForceMode mode);
    static void SetRigidBodiesDrag(SceneObject& object, float linear, float angular);

    static Vec3 GetMeshSize(const SceneObject& object);   // of its own model, along the world's axes; 0 without one
    static Vec3 GetMeshCenter(const SceneObject& object); // the middle of all models that are seen; its place without

    static void LookAtXZ(SceneObject& object, Vec3 point); // turns about the upright axis only
    static Vec3 UIPosToScenePos(Vec3 flat, float depth);   // from the UI's plane into the world, so far from the camera
    static float Pixel2DP(float pixels);                   // 160 of these are an inch, on every screen
    static float DP2Pixel(float units);
};
} // namespace game
