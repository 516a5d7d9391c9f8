#include "engine/render/FloorLight.h"

#include <epoxy/gl.h>

#include "engine/render/MeshScene.h"

namespace engine {
static constexpr int SIZE = 512; // texels

FloorLight::FloorLight(MeshPainter& painter)
    : m_painter(painter), m_pass(MakeLightPass("light from the floor", "FloorFragmentShader", painter.quality())),
      m_heights(SIZE, SIZE, Texture::Format::Depth), m_ground(SIZE, SIZE, Texture::Format::Rgba),
      m_light(SIZE, SIZE, Texture::Format::Rgba)
{}

void FloorLight::Cover(Vec3 low, Vec3 high, float ground)
{
    const Vec2 size(high.x - low.x + 2, high.z - low.z + 2);
    m_plot = {1 / size.x, 1 / size.y, (1 - low.x) / size.x, (1 - low.z) / size.y};
    m_level = ground;
    m_heights.Aim();
    glClear(GL_DEPTH_BUFFER_BIT);
    m_light.Aim(); // open sky everywhere, until the light has been computed
    glClearColor(0.8f, 0.75f, 0.62f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    m_heights.texture().Bind(int(Unit::Heights));
    m_ground.texture().Bind(int(Unit::FloorSeen));
    m_light.texture().Bind(int(Unit::FloorLight));
}

// Covers heights from half a unit below the ground to 7.5 units above it.
Mat4 FloorLight::FromAbove() const
{
    Mat4 above(0);
    above[0][0] = m_plot.x;
    above[2][1] = m_plot.y;
    above[1][2] = -1 / 8.0f;
    above[3] = {m_plot.z, m_plot.w, (7.5f + m_level) / 8, 1};
    return ToClip(above);
}

void FloorLight::DrawGround(PassInputs inputs)
{
    DrawList land;
    for (const MeshGroup* const group : MeshScene::groups())
        if (group->isGround())
            for (const std::vector<MeshEntry>* const things : {&group->still, &group->moving})
                for (const MeshEntry& thing : *things)
                    land.Add(*group, thing.instance);
    land.Upload();
    inputs.camera = FromAbove();
    m_painter.SetInputs(inputs);
    m_ground.Aim();
    glDisable(GL_DEPTH_TEST);
    glClearColor(0.8f, 0.75f, 0.62f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    m_painter.Draw(land, MeshPainter::Pass::Floor);
    glEnable(GL_DEPTH_TEST);
}

void FloorLight::Update(PassInputs inputs, Vec3 middle, float reach)
{
    DrawList large;
    for (const MeshGroup* const group : MeshScene::groups())
        for (const MeshEntry& thing : group->still)
            if (!group->isGround() && thing.radius > SMALL &&
                isWithin({thing.middle.x - middle.x, thing.middle.z - middle.z}, reach + 2 + thing.radius))
                large.Add(*group, thing.instance);
    large.Upload();
    SetScissorBox(m_heights, Vec2(middle.x, middle.z) * Vec2(m_plot) + Vec2(m_plot.z, m_plot.w),
                  (reach + 2) * Vec2(m_plot));
    m_heights.Aim();
    glClear(GL_DEPTH_BUFFER_BIT);
    inputs.camera = FromAbove();
    m_painter.SetInputs(inputs);
    m_painter.Draw(large, MeshPainter::Pass::Shadow);

    glDisable(GL_DEPTH_TEST);
    m_light.Aim();
    m_pass.Use();
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glEnable(GL_DEPTH_TEST);
}
} // namespace engine
