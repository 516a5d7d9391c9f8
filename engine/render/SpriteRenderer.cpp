#include "engine/render/SpriteRenderer.h"

namespace engine {
void SpriteRenderer::SetSprite(const Asset<Sprite>& newSprite)
{
    sprite = newSprite;
    m_texture = nullptr;
}

void SpriteRenderer::Draw(FlatBatch& batch) const
{
    if (!m_texture)
        m_shown.insert(m_texture = Texture::Of(sprite->picture));
    const Vec2 half = (size == Vec2(0) ? sprite->size / 100.0f : size) / 2.0f;
    const SceneObject& own = object();
    const Vec3 scale = own.worldScale();
    const Vec3 right = facesCamera ? batch.right() * half.x * scale.x : Vec3(own.world()[0]) * half.x;
    const Vec3 up = facesCamera ? batch.up() * half.y * scale.y : Vec3(own.world()[1]) * half.y;
    const Vec3 middle = own.position();
    batch.Add({middle - right - up, middle + right - up, middle + right + up, middle - right + up}, m_texture, color);
}
} // namespace engine
