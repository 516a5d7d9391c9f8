#include "engine/render/DrawList.h"

#include <epoxy/gl.h>

namespace engine {
void DrawList::Clear()
{
    m_batches.clear();
    m_instances.clear();
}

void DrawList::Upload()
{
    if (m_instances.empty()) // in a browser, a size of 0 would upload the program's whole memory
        return;
    if (!m_buffer)
        m_buffer = GlObject(GlObject::Kind::Buffer);
    glBindBuffer(GL_ARRAY_BUFFER, m_buffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_instances.size() * sizeof(MeshInstance)), m_instances.data(),
                 GL_STREAM_DRAW);
}

void DrawList::BindInstances(const Batch& batch) const
{
    const auto attribute = [begin = batch.first * sizeof(MeshInstance)](GLuint location, GLint count, GLenum type,
                                                                        std::size_t offset) {
        glVertexAttribPointer(location, count, type, type == GL_UNSIGNED_BYTE, sizeof(MeshInstance),
                              reinterpret_cast<const void*>(begin + offset));
    };
    glBindBuffer(GL_ARRAY_BUFFER, m_buffer);
    for (GLuint row = 0; row < 3; ++row)
        attribute(3 + row, 4, GL_FLOAT, row * sizeof(Vec4));
    attribute(6, 2, GL_FLOAT, offsetof(MeshInstance, pose));
    attribute(7, 4, GL_UNSIGNED_BYTE, offsetof(MeshInstance, tint));
}
} // namespace engine
