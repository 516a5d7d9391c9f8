#pragma once
#include <cstdint>
#include <utility>

namespace engine {
// Owns an OpenGL object, such as a texture or a buffer. Deletes it, unless closing the window has already done so.
class GlObject {
public:
    enum class Kind : std::uint8_t {
        Texture,
        Sampler,
        Framebuffer,
        Renderbuffer,
        Buffer,
        VertexArray,
        Program,
        VertexShader,
        FragmentShader
    };

    GlObject() = default; // none
    explicit GlObject(Kind kind);
    GlObject(GlObject&& other) noexcept : m_kind(other.m_kind), m_id(std::exchange(other.m_id, 0)) {}
    GlObject& operator=(GlObject&& other) noexcept
    {
        std::swap(m_kind, other.m_kind);
        std::swap(m_id, other.m_id);
        return *this;
    }
    ~GlObject();

    operator unsigned() const { return m_id; }
private:
    Kind m_kind = Kind::Texture;
    unsigned m_id = 0;
};
} // namespace engine
