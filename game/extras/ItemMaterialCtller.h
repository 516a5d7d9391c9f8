#pragma once
#include "engine/render/MeshModifiers.h"
#include "framework/Engine.h"

namespace game {
// The plane through the object's position with its "up" axis as normal. Items disappear into it or emerge from it.
class ClippingPlane : public Component {
    COMPONENT(ClippingPlane, Component)
public:
    engine::Vec4 plane() const // in the format of ClipPlane
    {
        const Vec3 normal = object().up();
        return {normal, -glm::dot(normal, position())};
    }
};

// Clips an item of any shape at a plane while it disappears into something or emerges from it. Both may move.
class ItemMaterialCtller : public Component {
    COMPONENT(ItemMaterialCtller, Component)
public:
    // The item disappears behind the plane, or emerges from it. Null shows the whole item.
    void SwitchMaterialIn(const Ref<ClippingPlane>& plane) { Switch(plane, -1); }
    void SwitchMaterialOut(const Ref<ClippingPlane>& plane) { Switch(plane, 1); }
protected:
    void OnLateFrame(float seconds) override;
private:
    void Switch(const Ref<ClippingPlane>& plane, float side);

    Ref<ClippingPlane> m_plane;
    Ref<engine::ClipPlane> m_cut; // created on first use
    float m_side = 1;
};
} // namespace game
