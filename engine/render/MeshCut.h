#pragma once
#include <optional>

#include "engine/assets/Model.h"
#include "engine/scene/Component.h"

namespace engine {
// Beside a MeshRenderer: cuts what it shows off at a plane. The shadow stays whole. Not for figures, belts and the ground.
class MeshCut : public Component {
    COMPONENT(MeshCut, Component)
public:
    void SetPlane(Vec4 plane); // its normal, and -dot(normal, a point of it); the normal's side is to be seen
    Vec4 plane() const { return m_plane; }
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    Vec4 m_plane{0, 1, 0, 0};
};

// Beside a MeshRenderer: draws what it shows as if it were of something else, such as "Water". Figures stay as they are.
class MeshLook : public Component {
    COMPONENT(MeshLook, Component, m_surface)
public:
    void SetSurface(std::optional<Surface> surface); // none: as the model says
    std::optional<Surface> surface() const { return m_surface; }
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    std::optional<Surface> m_surface;
};
} // namespace engine
