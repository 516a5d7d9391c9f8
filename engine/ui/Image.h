#pragma once
#include "engine/assets/Sprite.h"
#include "engine/ui/Graphic.h"

namespace engine {
enum class FillFrom { Left, Right, Bottom, Top };

// Shows a sprite. Sprites with borders are drawn as nine slices. A partial fill crops the complete picture.
class Image : public Graphic {
    COMPONENT(Image, Graphic, m_sprite, m_fill, m_fillFrom, keepsShape, hitAlpha)
public:
    bool keepsShape = false; // keeps its proportions: as large as it fits, centred
    float hitAlpha = 0;      // taps count only where the picture's alpha is at least this high

    const Asset<Sprite>& sprite() const { return m_sprite; }
    void SetSprite(const Asset<Sprite>& sprite, bool nativeSize = false);
    void SetNativeSize();
    float fill() const { return m_fill; }
    void SetFill(float share); // clamped to 0 to 1

    Vec2 wantedSize(float width) const override;
    bool isHitAt(Vec2 local) const override;
    bool isTextBackground() const override { return !m_sprite || m_sprite->isTinted; }
protected:
    void Build(FlatMesh& mesh, const MeshContext& context) const override;
private:
    Rect shown(const Rect& rect) const;
    void Slice(FlatMesh& mesh, const Rect& rect, const AtlasRegion& place) const;
    void CropToFill(FlatMesh& mesh, const Rect& rect) const;

    Asset<Sprite> m_sprite;
    float m_fill = 1;
    FillFrom m_fillFrom = FillFrom::Left;
};

// Any picture or texture, stretched.
class RawImage : public Graphic {
    COMPONENT(RawImage, Graphic, m_picture)
public:
    void SetPicture(const Asset<Picture>& picture);
    void SetTexture(std::shared_ptr<const Texture> texture); // for example one that a camera draws into
    Vec2 wantedSize(float width) const override;
protected:
    void Build(FlatMesh& mesh, const MeshContext& context) const override;
private:
    Asset<Picture> m_picture;
    std::shared_ptr<const Texture> m_texture;
};
} // namespace engine
