#pragma once
#include "engine/render/Camera.h"

namespace engine {
// Leads the main camera: it follows a target at an offset of the world and keeps its own rotation, so the picture never
// turns with the target. Of several active rigs the one with the highest priority leads, the youngest of equals.
// Everything may be changed or tweened at any time; the camera follows in the same frame. Where there are several, none
// belongs on the camera's own object: it would keep the turn that another one gave the camera.
class CameraRig : public Component {
    COMPONENT(CameraRig, Component, target, offset, detour, fieldOfView, background, priority)
public:
    Maybe<SceneObject> target; // absent: the rig stays where it is
    Vec3 offset{0};
    Vec3 detour{0};                      // from there; who tweens it to 0 lets the camera ride to a new target
    float fieldOfView = 35;              // degrees, upright
    Color background = Camera::DEEP_SEA; // behind all things
    int priority = 10;

    void Lead();                    // to the top of its priority
    static void Run(float seconds); // once a frame, after all that moves
protected:
    void OnEnable() override;
    void OnDisable() override;
};
} // namespace engine
