#include "engine/ui/Image.h"

#include <cmath>

#include "engine/ui/RectTransform.h"
#include "engine/ui/UiAssets.h"

namespace engine {
void Image::SetSprite(const Asset<Sprite>& sprite, bool nativeSize)
{
    m_sprite = sprite;
    Redraw(); // even for the same sprite, since a pooled image may still have the mesh of another one
    if (nativeSize)
        SetNativeSize();
}

void Image::SetNativeSize()
{
    if (m_sprite)
        rect().SetSize(m_sprite->size);
}

void Image::SetFill(float share)
{
    const float kept = share > 0 ? std::min(share, 1.0f) : 0; // NaN becomes 0
    if (kept == m_fill)
        return;
    m_fill = kept;
    Redraw();
}

Vec2 Image::wantedSize(float) const { return m_sprite ? m_sprite->size : Vec2(0); }

Rect Image::shown(const Rect& rect) const
{
    const Vec2 size = rect.size();
    if (!keepsShape || m_sprite->size.x <= 0 || m_sprite->size.y <= 0)
        return rect;
    const Vec2 half = m_sprite->size * std::min(size.x / m_sprite->size.x, size.y / m_sprite->size.y) * 0.5f;
    return {rect.middle() - half, rect.middle() + half};
}

bool Image::isHitAt(Vec2 local) const
{
    if (hitAlpha <= 0 || !m_sprite)
        return true;
    const Rect rect = shown(this->rect().currentRect());
    const Vec2 share = (local - rect.min) / rect.size();
    const Picture& picture = *m_sprite->picture;
    return float(picture.alphaAt(int(share.x * float(picture.width)), int((1 - share.y) * float(picture.height)))) >=
           hitAlpha * 255;
}

void Image::Build(FlatMesh& mesh, const MeshContext& context) const
{
    const Rect& whole = context.rect;
    if (whole.isEmpty() || m_fill <= 0)
        return;
    if (!m_sprite) {
        mesh.Add(whole, Atlas::Find(UiAssets::Get().white->picture, 1).place);
        return CropToFill(mesh, whole);
    }
    const Rect rect = shown(whole);
    const Sprite& sprite = *m_sprite;
    const bool isSliced = sprite.border != Vec4(0);
    const Vec2 pixels(sprite.picture->width, sprite.picture->height);
    const float count = sprite.isRepeated ? std::max(1.0f, std::round(rect.size().x / sprite.size.x)) : 1;
    const Vec2 tile = rect.size() / Vec2(count, 1);
    const Vec2 texels = isSliced ? Vec2(sprite.pixelsPerUnit) : pixels / tile;
    AtlasRegion place{0, {0, 0}, {1, 1}};
    const float texelsPerPixel = std::min(texels.x, texels.y) / context.pixelsPerUnit;
    if (Atlas::isTooLarge(*sprite.picture, texelsPerPixel))
        mesh.texture = Texture::Of(sprite.picture);
    else
        place = Atlas::Find(sprite.picture, texelsPerPixel).place;

    if (isSliced)
        Slice(mesh, rect, place);
    else
        for (float i = 0; i < count; ++i)
            mesh.Add({rect.min + Vec2(i * tile.x, 0), {rect.min.x + (i + 1) * tile.x, rect.max.y}}, place);
    CropToFill(mesh, rect);
}

// Borders keep their size. If the rectangle is smaller than both of them together, they shrink.
void Image::Slice(FlatMesh& mesh, const Rect& rect, const AtlasRegion& place) const
{
    const Vec2 size = rect.size(), native = m_sprite->size;
    const Vec4 border = m_sprite->border; // left, top, right, bottom
    const Vec2 squeeze =
        glm::min(Vec2(1), size / glm::max(Vec2(border.x + border.z, border.y + border.w), Vec2(0.001f)));
    const float scale = std::min(squeeze.x, squeeze.y);
    const float xs[] = {rect.min.x, rect.min.x + border.x * scale, rect.max.x - border.z * scale, rect.max.x};
    const float ys[] = {rect.max.y, rect.max.y - border.y * scale, rect.min.y + border.w * scale, rect.min.y};
    const Vec2 span = place.to - place.from;
    const float us[] = {0, border.x / native.x, 1 - border.z / native.x, 1},
                vs[] = {0, border.y / native.y, 1 - border.w / native.y, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            if (xs[column + 1] > xs[column] && ys[row] > ys[row + 1])
                mesh.Add({{xs[column], ys[row + 1]}, {xs[column + 1], ys[row]}},
                         {place.page, place.from + span * Vec2(us[column], vs[row]),
                          place.from + span * Vec2(us[column + 1], vs[row + 1])});
}

namespace {
// Crops an upright quad to `keep`. False if nothing is left.
bool CropQuad(FlatQuad& quad, const Rect& keep)
{
    const Rect whole{quad.corners[0], quad.corners[2]}, rest = CommonArea(whole, keep);
    if (rest.isEmpty())
        return false;
    const Vec2 span = quad.place.to - quad.place.from, from = quad.place.from, size = whole.size();
    quad.corners = {rest.min, Vec2(rest.max.x, rest.min.y), rest.max, Vec2(rest.min.x, rest.max.y)};
    quad.place.from = from + span * Vec2(rest.min.x - whole.min.x, whole.max.y - rest.max.y) / size;
    quad.place.to = from + span * Vec2(rest.max.x - whole.min.x, whole.max.y - rest.min.y) / size;
    return true;
}
} // namespace

void Image::CropToFill(FlatMesh& mesh, const Rect& rect) const
{
    if (m_fill >= 1)
        return;
    Rect keep = rect;
    const Vec2 part = rect.size() * m_fill;
    switch (m_fillFrom) {
    case FillFrom::Left: keep.max.x = rect.min.x + part.x; break;
    case FillFrom::Right: keep.min.x = rect.max.x - part.x; break;
    case FillFrom::Bottom: keep.max.y = rect.min.y + part.y; break;
    default: keep.min.y = rect.max.y - part.y;
    }
    std::erase_if(mesh.quads, [&keep](FlatQuad& quad) { return !CropQuad(quad, keep); });
}

void RawImage::SetPicture(const Asset<Picture>& picture)
{
    m_picture = picture;
    m_texture = nullptr;
    Redraw();
}

void RawImage::SetTexture(std::shared_ptr<const Texture> texture)
{
    m_texture = std::move(texture);
    Redraw();
}

Vec2 RawImage::wantedSize(float) const
{
    return m_texture ? m_texture->size() : m_picture ? Vec2(m_picture->width, m_picture->height) : Vec2(0);
}

void RawImage::Build(FlatMesh& mesh, const MeshContext& context) const
{
    mesh.texture = m_texture ? m_texture : Texture::Of(m_picture);
    if (mesh.texture) // pictures drawn by a camera start with the lowest row
        mesh.Add(context.rect, m_texture ? AtlasRegion{0, {0, 1}, {1, 0}} : AtlasRegion{0, {0, 0}, {1, 1}});
}
} // namespace engine
