#pragma once
#include "engine/render/Texture.h"

namespace engine {
// A texture that can be drawn into. Depth textures take depth only; others get a depth buffer with hasDepth.
class RenderTarget {
public:
    RenderTarget() = default; // none
    RenderTarget(int width, int height, Texture::Format format, bool hasDepth = false,
                 Texture::Filter filter = Texture::Filter::Linear, Texture::Wrap wrap = Texture::Wrap::Clamp);

    void Bind() const;           // all drawing goes here from now on, with the whole size as viewport
    Picture Read() const;        // waits until drawing has finished
    void CopyFromWindow() const; // copies the window's content; both must have the same size
    void CopyToWindow() const;
    const Texture& texture() const { return m_texture; }
    Vec2 size() const { return m_texture.size(); }
    explicit operator bool() const { return m_frame != 0; }
private:
    Texture m_texture;
    GlObject m_frame, m_depth;
};
} // namespace engine
