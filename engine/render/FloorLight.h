#pragma once
#include "engine/render/LightPass.h"

namespace engine {
// The light that the ground gives back to what stands on it, and how much sky each place sees: a picture from above,
// read for each corner. It makes white shirts warm on sand and trunks green on grass.
class FloorLight {
public:
    static constexpr float SMALL = 0.6f; // radius of what hides no sky

    explicit FloorLight(MeshPainter& painter);

    void Cover(Vec3 low, Vec3 high, float ground); // these corners of the world
    Vec4 plot() const { return m_plot; }           // x and z to the picture: scale, start

    void DrawGround(PassInputs inputs); // its own colours, which never change
    void Settle(PassInputs inputs, Vec3 middle, float reach);
private:
    Mat4 FromAbove() const;

    MeshPainter& m_painter;
    Shader m_pass;
    RenderTarget m_heights, m_ground, m_light;
    Vec4 m_plot{0};
    float m_level = 0;
};
} // namespace engine
