#pragma once
#include "engine/render/Camera.h"

namespace engine {
// Controls the main camera. The rig follows its target at an offset in world space and keeps its own rotation, so the
// view never turns with the target. Among several active rigs, the one with the highest priority controls the camera,
// or the most recent one of equal priority. All fields may be changed or tweened at any time; the camera follows in the
// same frame. With several rigs, attach none to the camera's own object: it would keep the rotation that another rig
// gave the camera.
class CameraRig : public Component {
    COMPONENT(CameraRig, Component, target, offset, detour, fieldOfView, background, priority)
public:
    Maybe<SceneObject> target; // absent: the rig stays where it is
    Vec3 offset{0};
    Vec3 detour{0};                      // added to the offset; tween it to 0 to glide to a new target
    float fieldOfView = 35;              // vertical, in degrees
    Color background = Camera::DEEP_SEA; // colour behind the scene
    int priority = 10;

    void TakeControl();             // takes precedence over rigs of equal priority
    static void Run(float seconds); // once a frame, after everything has moved
protected:
    void OnEnable() override;
    void OnDisable() override;
};
} // namespace engine
