#include "engine/render/SkinPoses.h"

#include <algorithm>

#include "engine/render/MeshPainter.h"

namespace engine {
int SkinPoses::Add(const std::vector<JointMatrix>* palette)
{
    const std::size_t begin = m_rows.size();
    m_rows.resize(begin + WIDTH);
    static_assert(sizeof(JointMatrix) == sizeof(Vec4) * 3);
    const JointMatrix rest = ToJointMatrix(Mat4(1));
    const std::size_t joints = palette ? std::min<std::size_t>(palette->size(), JOINTS) : 0;
    for (std::size_t i = 0; i < joints; ++i)
        std::ranges::copy((*palette)[i].rows, m_rows.begin() + std::ptrdiff_t(begin + i * 3));
    for (std::size_t i = joints; joints == 0 && i < JOINTS; ++i)
        std::ranges::copy(rest.rows, m_rows.begin() + std::ptrdiff_t(begin + i * 3));
    return int(begin / WIDTH);
}

void SkinPoses::Upload()
{
    const int rows = int(m_rows.size() / WIDTH);
    if (rows == 0)
        return;
    if (rows > m_texture.height())
        m_texture = Texture(int(WIDTH), std::max(64, rows * 3 / 2), Texture::Format::Floats, Texture::Filter::Nearest);
    m_texture.Update(0, 0, int(WIDTH), rows, m_rows.data());
    m_texture.Bind(int(Unit::Joints));
}
} // namespace engine
