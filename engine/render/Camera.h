#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class RenderTarget;

// Draws the layers it sees from its object's place, along its z axis. Of several the one with the lower depth draws
// first. Viewport points run from (0, 0) in the lower left corner to (1, 1), with the distance along the view as z; it
// is negative behind the camera. Screen points are the same in window pixels, as the pointer's position.
class Camera : public Component {
    COMPONENT(Camera, Component, isOrthographic, fieldOfView, halfHeight, nearest, farthest, depth, seen, hidden,
              shining, clears, background)
public:
    ~Camera() override;

    static constexpr Color DEEP_SEA{0.059f, 0.361f, 0.639f, 1};
    bool isOrthographic = false;
    float fieldOfView = 35;  // degrees, upright; more on screens that are longer than a phone of 9:16
    float halfHeight = 6.4f; // of what an orthographic camera sees, in units
    float nearest = 8, farthest = 70;
    int depth = 0;
    std::vector<std::string> seen;    // layers; empty: all …
    std::vector<std::string> hidden;  // … but these
    std::vector<std::string> shining; // layers whose figures shine through what hides them
    bool clears = true;               // false: draws over what the cameras before it have drawn
    Color background = DEEP_SEA;
    float clouds = 0; // before the sun: 0 none, 1 rain

    Vec3 ToViewport(Vec3 world) const;
    Vec3 ToWorld(Vec3 viewport) const;
    Vec3 ToScreen(Vec3 world) const;
    Vec3 ScreenToWorld(Vec3 screen) const;
    Vec2 ScreenToViewport(Vec2 screen) const;

    float aspect() const;                     // width by height
    float halfHeightAt(float distance) const; // of what is in view there
    Mat4 view() const;
    Mat4 projection() const;
    std::uint32_t layers() const;
    bool sees(const SceneObject& object) const { return layers() >> object.layerNumber() & 1; }

    // Into a texture instead of the window, as for a preview in a panel; null: the window.
    void SetTarget(std::shared_ptr<const RenderTarget> target) { m_target = std::move(target); }
    const RenderTarget* target() const { return m_target.get(); }
    Vec2 pictureSize() const; // of target or window, in pixels

    static constexpr const char* MAIN = "MainCamera"; // the tag of the one that shows the world
    static Ref<Camera> Main();                        // absent when there is none
    static std::vector<Ref<Camera>> All();            // the active ones in the order of drawing
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    std::shared_ptr<const RenderTarget> m_target;
};

// What a camera sees, for leaving out the rest.
struct ViewVolume {
    std::array<Vec4, 6> sides; // pointing inwards

    explicit ViewVolume(const Mat4& toClip); // projection × view
    bool sees(Vec3 middle, float radius) const
    {
        for (const Vec4& side : sides)
            if (glm::dot(Vec3(side), middle) + side.w < -radius)
                return false;
        return true;
    }
};
} // namespace engine
