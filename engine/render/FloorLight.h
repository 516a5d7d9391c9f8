#pragma once
#include "engine/render/LightPass.h"

namespace engine {
// A map from above with the light that the ground reflects onto objects, and how much sky is visible at each place.
// Shaders read it per vertex. White shirts look warm on sand, and trunks greenish on grass.
class FloorLight {
public:
    static constexpr float SMALL = 0.6f; // objects up to this radius hide no sky

    explicit FloorLight(MeshPainter& painter);

    void SetArea(Vec3 low, Vec3 high, float ground); // in world space
    Vec4 floorMap() const { return m_floorMap; }     // from world x and z to the map: scale, offset

    void DrawGround(PassInputs inputs); // captures the ground's own colours, which never change
    void Update(PassInputs inputs, Vec3 middle, float reach);
private:
    Mat4 FromAbove() const;

    MeshPainter& m_painter;
    Shader m_pass;
    RenderTarget m_heights, m_ground, m_light;
    Vec4 m_floorMap{0};
    float m_level = 0;
};
} // namespace engine
