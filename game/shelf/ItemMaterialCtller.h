#pragma once
#include "engine/render/MeshCut.h"
#include "framework/Engine.h"

namespace game {
// The plane through its object's place, with "up" as its normal. Goods go that way into something, or come out of it.
class ClippingPlane : public Component {
    COMPONENT(ClippingPlane, Component)
public:
    engine::Vec4 plane() const // as MeshCut takes it
    {
        const Vec3 normal = object().up();
        return {normal, -glm::dot(normal, position())};
    }
};

// Cuts goods of any shape off at a plane while they go into something, or come out of it. Both may move.
class ItemMaterialCtller : public Component {
    COMPONENT(ItemMaterialCtller, Component)
public:
    void SwitchMaterialIn(const Ref<ClippingPlane>& plane) { Switch(plane, -1); } // vanishes behind it
    void SwitchMaterialOut(const Ref<ClippingPlane>& plane)
    {
        Switch(plane, 1);
    } // grows out of it; absent: whole again
protected:
    void OnLateFrame(float seconds) override;
private:
    void Switch(const Ref<ClippingPlane>& plane, float side);

    Ref<ClippingPlane> m_plane;
    Ref<engine::MeshCut> m_cut; // once there was one
    float m_side = 1;
};
} // namespace game
