#pragma once
#include "engine/render/Texture.h"

namespace engine {
// A texture that can be drawn into. Depth textures take depth only; with hasDepth a colour texture gets a depth buffer, too.
class RenderTarget {
public:
    RenderTarget() = default; // none
    RenderTarget(int width, int height, Texture::Format format, bool hasDepth = false);
    RenderTarget(RenderTarget&& other) noexcept { *this = std::move(other); }
    RenderTarget& operator=(RenderTarget&& other) noexcept;
    ~RenderTarget();

    void Aim() const; // all drawing goes here, over its whole size
    const Texture& texture() const { return m_texture; }
    Vec2 size() const { return m_texture.size(); }
    explicit operator bool() const { return m_frame != 0; }
private:
    Texture m_texture;
    unsigned m_frame = 0, m_depth = 0;
};
} // namespace engine
