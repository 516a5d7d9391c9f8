#pragma once
#include "engine/render/MeshRenderer.h"
#include "framework/Engine.h"

namespace game {
// An upright plane through its object's place. Its normal, the object's z axis, points to where nothing is to be seen.
class ClippingPlane : public Component {
    COMPONENT(ClippingPlane, Component)
public:
    float DistanceOf(Vec3 point) const { return glm::dot(point - position(), object().forward()); } // below 0: seen
};

// Cuts goods off at a plane while they go into something, or come out of it: they are pressed together to what can still
// be seen. That is a cut for all that has straight sides, and costs no more than moving it.
class ItemMaterialCtller : public Component {
    COMPONENT(ItemMaterialCtller, Component, m_Half)
public:
    void SwitchMaterialIn(const Ref<ClippingPlane>& plane) { Switch(plane, 1); } // vanishes behind it
    // Grows out of it; absent: whole again.
    void SwitchMaterialOut(const Ref<ClippingPlane>& plane) { Switch(plane, -1); }
protected:
    void OnLateFrame(float seconds) override;
private:
    void Switch(const Ref<ClippingPlane>& plane, float side);

    Vec3 m_Half{0.2f}; // as the table of goods tells it
    Ref<ClippingPlane> m_plane;
    Ref<SceneObject> m_cut; // shown instead of the whole
    float m_side = 1;
};
} // namespace game
