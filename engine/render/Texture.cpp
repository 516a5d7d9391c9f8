#include "engine/render/Texture.h"

#include <map>

#include <epoxy/gl.h>

#include "engine/assets/AssetDownloads.h"

namespace engine {
namespace {
constexpr GLenum SCRATCH_UNIT = GL_TEXTURE15; // for creating and changing textures; all other units keep theirs

struct Layout {
    GLenum internalFormat, format, type;
    int bytes;
};

constexpr Layout LAYOUTS[] = {
    {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, 4},
    {GL_R8, GL_RED, GL_UNSIGNED_BYTE, 1},
    {GL_RG8, GL_RG, GL_UNSIGNED_BYTE, 2},
    {GL_RGBA32F, GL_RGBA, GL_FLOAT, 16},
    {GL_DEPTH_COMPONENT16, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT, 2},
};

void SetParameter(GLenum first, GLenum second, GLint value)
{
    glTexParameteri(GL_TEXTURE_2D, first, value);
    glTexParameteri(GL_TEXTURE_2D, second, value);
}
} // namespace

Texture::Texture(int width, int height, Format format, Filter filter, Wrap wrap)
    : m_id(GlObject::Kind::Texture), m_width(width), m_height(height), m_format(format)
{
    glActiveTexture(SCRATCH_UNIT);
    glBindTexture(GL_TEXTURE_2D, m_id);
    glTexStorage2D(GL_TEXTURE_2D, 1, LAYOUTS[int(format)].internalFormat, width, height);
    SetParameter(GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER, filter == Filter::Linear ? GL_LINEAR : GL_NEAREST);
    SetParameter(GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T, wrap == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

Texture::Texture(const Picture& picture, Filter filter, Wrap wrap)
    : Texture(picture.width, picture.height, Format::Rgba, filter, wrap)
{
    Update(0, 0, m_width, m_height, picture.ReadPixels()->data());
}

std::shared_ptr<const Texture> Texture::Of(const Asset<Picture>& picture)
{
    static auto& known = *new std::map<const Picture*, std::weak_ptr<const Texture>>;
    if (!picture)
        return nullptr;
    auto& entry = known[picture.get()];
    if (auto texture = entry.lock())
        return texture;
    // Keeps the picture alive with its texture, since its address is the key.
    struct CachedTexture {
        Asset<Picture> picture;
        Texture texture;
    };
    const auto kept = std::make_shared<CachedTexture>(CachedTexture{picture, Texture(*picture)});
    if (AssetDownloads::isDownloadPending(picture->path))
        AssetDownloads::WhenDownloaded(picture->path, kept, [kept = kept.get()] {
            Texture& texture = kept->texture;
            texture.Update(0, 0, texture.m_width, texture.m_height, kept->picture->ReadPixels()->data());
        });
    entry = std::shared_ptr<const Texture>(kept, &kept->texture);
    return entry.lock();
}

void Texture::Update(int x, int y, int width, int height, const void* pixels)
{
    const Layout& layout = LAYOUTS[int(m_format)];
    glActiveTexture(SCRATCH_UNIT);
    glBindTexture(GL_TEXTURE_2D, m_id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, layout.bytes % 4 ? 1 : 4);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, layout.format, layout.type, pixels);
}

void Texture::Bind(int unit) const
{
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, m_id);
}
} // namespace engine
