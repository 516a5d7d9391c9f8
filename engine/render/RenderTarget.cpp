#include "engine/render/RenderTarget.h"

#include <utility>

#include <epoxy/gl.h>

#include "engine/platform/Window.h"

namespace engine {
RenderTarget::RenderTarget(int width, int height, Texture::Format format, bool hasDepth)
    : m_texture(width, height, format,
                format == Texture::Format::Depth ? Texture::Filter::Nearest : Texture::Filter::Linear)
{
    const GLenum place = format == Texture::Format::Depth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0;
    glGenFramebuffers(1, &m_frame);
    glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, m_texture.id(), 0);
    if (!hasDepth)
        return;
    glGenRenderbuffers(1, &m_depth);
    glBindRenderbuffer(GL_RENDERBUFFER, m_depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_depth);
}

RenderTarget& RenderTarget::operator=(RenderTarget&& other) noexcept
{
    std::swap(m_texture, other.m_texture);
    std::swap(m_frame, other.m_frame);
    std::swap(m_depth, other.m_depth);
    return *this;
}

RenderTarget::~RenderTarget()
{
    if (!m_frame || !Window::isOpen())
        return;
    glDeleteFramebuffers(1, &m_frame);
    glDeleteRenderbuffers(1, &m_depth);
}

void RenderTarget::Aim() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
    glViewport(0, 0, m_texture.width(), m_texture.height());
}

SmoothTarget::SmoothTarget(int width, int height, int samples) : m_width(width), m_height(height)
{
    constexpr std::pair<GLenum, GLenum> STORES[] = {{GL_RGBA8, GL_COLOR_ATTACHMENT0},
                                                    {GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT}};
    glGenFramebuffers(1, &m_frame);
    glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
    glGenRenderbuffers(2, m_stores);
    for (int i = 0; i < 2; ++i) {
        glBindRenderbuffer(GL_RENDERBUFFER, m_stores[i]);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, STORES[i].first, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, STORES[i].second, GL_RENDERBUFFER, m_stores[i]);
    }
}

SmoothTarget& SmoothTarget::operator=(SmoothTarget&& other) noexcept
{
    std::swap(m_width, other.m_width);
    std::swap(m_height, other.m_height);
    std::swap(m_frame, other.m_frame);
    std::swap(m_stores, other.m_stores);
    return *this;
}

SmoothTarget::~SmoothTarget()
{
    if (!m_frame || !Window::isOpen())
        return;
    glDeleteFramebuffers(1, &m_frame);
    glDeleteRenderbuffers(2, m_stores);
}

void SmoothTarget::Aim() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
    glViewport(0, 0, m_width, m_height);
}

void SmoothTarget::CopyTo(const RenderTarget& target) const
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.frame());
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, m_width, m_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}
} // namespace engine
