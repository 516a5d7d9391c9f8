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

void FloorLight::SetArea(Vec3 low, Vec3 high, float ground)
{
    const Vec2 size(high.x - low.x + 2, high.z - low.z + 2);
    m_floorMap = {1 / size.x, 1 / size.y, (1 - low.x) / size.x, (1 - low.z) / size.y};
    m_level = ground;
    m_heights.Bind();
    glClear(GL_DEPTH_BUFFER_BIT);
    m_light.Bind(); // open sky everywhere, until the light has been computed
    glClearColor(0.8f, 0.75f, 0.62f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    m_heights.texture().Bind(int(TextureUnit::Heights));
    m_ground.texture().Bind(int(TextureUnit::GroundColours));
    m_light.texture().Bind(int(TextureUnit::FloorLight));
}

// Covers heights from half a unit below the ground to 7.5 units above it.
Mat4 FloorLight::FromAbove() const
{
    Mat4 above(0);
    above[0][0] = m_floorMap.x;
    above[2][1] = m_floorMap.y;
    above[1][2] = -1 / 8.0f;
    above[3] = {m_floorMap.z, m_floorMap.w, (7.5f + m_level) / 8, 1};
    return ToClip(above);
}

void FloorLight::DrawGround(PassInputs inputs)
{
    DrawList land;
    for (const MeshGroup* const group : MeshScene::groups())
        if (group->isGround())
            for (const std::vector<MeshEntry>* const things : {&group->still, &group->moving})
                for (const MeshEntry& entry : *things)
                    land.Add(*group, entry.instance);
    land.Upload();
    inputs.camera = FromAbove();
    m_painter.SetInputs(inputs);
    m_ground.Bind();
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
        for (const MeshEntry& entry : group->still)
            if (!group->isGround() && entry.radius > SMALL &&
                isWithin({entry.middle.x - middle.x, entry.middle.z - middle.z}, reach + 2 + entry.radius))
                large.Add(*group, entry.instance);
    large.Upload();
    SetScissorBox(m_heights, Vec2(middle.x, middle.z) * Vec2(m_floorMap) + Vec2(m_floorMap.z, m_floorMap.w),
                  (reach + 2) * Vec2(m_floorMap));
    m_heights.Bind();
    glClear(GL_DEPTH_BUFFER_BIT);
    inputs.camera = FromAbove();
    m_painter.SetInputs(inputs);
    m_painter.Draw(large, MeshPainter::Pass::Shadow);

    glDisable(GL_DEPTH_TEST);
    m_light.Bind();
    m_pass.Use();
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glEnable(GL_DEPTH_TEST);
}
} // namespace engine
