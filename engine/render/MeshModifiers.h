#pragma once
#include <optional>

#include "engine/assets/Model.h"
#include "engine/scene/Component.h"

namespace engine {
// Clips the model of the MeshRenderer on the same object at a plane. The shadow stays whole. Ignored by figures, belts
// and the ground.
class ClipPlane : public Component {
    COMPONENT(ClipPlane, Component)
public:
    void SetPlane(Vec4 plane); // normal, and -dot(normal, point on the plane); the side of the normal stays visible
    Vec4 plane() const { return m_plane; }
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    Vec4 m_plane{0, 1, 0, 0};
};

// Draws the model of the MeshRenderer on the same object with another surface, such as "Water". Ignored by figures.
class SurfaceOverride : public Component {
    COMPONENT(SurfaceOverride, Component, m_surface)
public:
    void SetSurface(std::optional<Surface> surface); // none: the model's own
    std::optional<Surface> surface() const { return m_surface; }
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    std::optional<Surface> m_surface;
};
} // namespace engine
