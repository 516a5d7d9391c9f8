#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class RenderTarget;

// Draws its visible layers from its object's position, along the object's z axis. Cameras with a lower depth draw
// first. Viewport points run from (0, 0) in the lower left corner to (1, 1); their z is the distance along the view,
// negative behind the camera. Screen points are the same in window pixels, like the pointer's position.
class Camera : public Component {
    COMPONENT(Camera, Component, isOrthographic, fieldOfView, halfHeight, nearest, farthest, depth, seen, hidden,
              shining, clears, background)
public:
    ~Camera() override;

    static constexpr Color DEEP_SEA{0.059f, 0.361f, 0.639f, 1};
    bool isOrthographic = false;
    float fieldOfView = 35;  // vertical, in degrees; larger on screens taller than 9:16
    float halfHeight = 6.4f; // of an orthographic camera's view, in units
    float nearest = 8, farthest = 70;
    int depth = 0;
    std::vector<std::string> seen;    // layers; empty: all
    std::vector<std::string> hidden;  // layers excluded from these
    std::vector<std::string> shining; // layers whose figures stay visible behind obstacles
    bool clears = true;               // false: draws on top of earlier cameras
    Color background = DEEP_SEA;
    float clouds = 0; // cloud cover: 0 none, 1 rain

    Vec3 ToViewport(Vec3 world) const;
    Vec3 ToWorld(Vec3 viewport) const;
    Vec3 ToScreen(Vec3 world) const;
    Vec3 ScreenToWorld(Vec3 screen) const;
    Vec2 ScreenToViewport(Vec2 screen) const;

    float aspect() const;                     // width / height
    float halfHeightAt(float distance) const; // of the visible area at this distance
    Mat4 view() const;
    Mat4 projection() const;
    std::uint32_t layers() const;
    bool sees(const SceneObject& object) const { return layers() >> object.layerNumber() & 1; }

    // Draws into a texture instead of the window, for example for a preview in a panel. Null: back to the window.
    void SetTarget(std::shared_ptr<const RenderTarget> target) { m_target = std::move(target); }
    const RenderTarget* target() const { return m_target.get(); }
    Vec2 pictureSize() const; // of the target or the window, in pixels

    static constexpr const char* MAIN = "MainCamera"; // tag of the camera that shows the world
    static Ref<Camera> Main();                        // null if there is none
    static std::vector<Ref<Camera>> All();            // active cameras in drawing order
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    std::shared_ptr<const RenderTarget> m_target;
};

// The view frustum of a camera, for culling.
struct ViewFrustum {
    std::array<Vec4, 6> sides; // planes whose normals point inwards

    explicit ViewFrustum(const Mat4& toClip); // projection × view
    bool sees(Vec3 middle, float radius) const
    {
        for (const Vec4& side : sides)
            if (glm::dot(Vec3(side), middle) + side.w < -radius)
                return false;
        return true;
    }
};
} // namespace engine
