#pragma once
#include "engine/render/Texture.h"

namespace engine {
// A texture that can be drawn into. Depth textures take depth only; with hasDepth a colour texture gets a depth buffer,
// too.
class RenderTarget {
public:
    RenderTarget() = default; // none
    RenderTarget(int width, int height, Texture::Format format, bool hasDepth = false);

    void Aim() const;     // all drawing goes here, over its whole size
    Picture Read() const; // waits until all of it is drawn
    unsigned frame() const { return m_frame; }
    const Texture& texture() const { return m_texture; }
    Vec2 size() const { return m_texture.size(); }
    explicit operator bool() const { return m_frame != 0; }
private:
    Texture m_texture;
    CardId m_frame, m_depth;
};

// Takes several samples a pixel, so that edges come out smooth, and hands the result on.
class SmoothTarget {
public:
    SmoothTarget() = default; // none
    SmoothTarget(int width, int height, int samples);

    void Aim() const;
    void CopyTo(const RenderTarget& target) const; // of the same size
private:
    int m_width = 0, m_height = 0;
    CardId m_frame, m_stores[2];
};
} // namespace engine
