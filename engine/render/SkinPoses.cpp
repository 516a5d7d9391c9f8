#include "engine/render/SkinPoses.h"

#include <algorithm>

#include "engine/render/MeshPainter.h"

namespace engine {
int SkinPoses::Add(const std::vector<JointMatrix>* palette)
{
    static const std::vector<JointMatrix> REST(64, ToJointMatrix(Mat4(1)));
    m_palettes.push_back(palette && !palette->empty() ? palette : &REST);
    m_joints = std::max(m_joints, m_palettes.back()->size());
    return int(m_palettes.size()) - 1;
}

void SkinPoses::Upload()
{
    if (m_palettes.empty())
        return;
    m_rows.resize(m_palettes.size() * m_joints);
    for (std::size_t i = 0; i < m_palettes.size(); ++i)
        std::ranges::copy(*m_palettes[i], m_rows.begin() + std::ptrdiff_t(i * m_joints));
    static_assert(sizeof(JointMatrix) == 3 * 4 * sizeof(float), "three texels");
    const int width = int(m_joints) * 3, rows = int(m_palettes.size());
    if (rows > m_texture.height() || width != m_texture.width())
        m_texture = Texture(width, std::max(16, rows * 5 / 4), Texture::Format::Floats, Texture::Filter::Nearest);
    m_texture.Update(0, 0, width, rows, m_rows.data());
    m_texture.Bind(int(TextureUnit::Joints));
}
} // namespace engine
