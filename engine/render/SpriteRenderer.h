#pragma once
#include <set>

#include "engine/assets/Sprite.h"
#include "engine/render/FlatRenderer.h"

namespace engine {
// Shows a sprite in the world, in the xy plane of its object. A hundred canvas units are one unit of the world.
class SpriteRenderer : public FlatRenderer {
    COMPONENT(SpriteRenderer, FlatRenderer, sprite, color, size, facesCamera)
public:
    void SetSprite(const Asset<Sprite>& newSprite);
    void SetColor(Color newColor) { color = newColor; }
    const Asset<Sprite>& shown() const { return sprite; }
    void Draw(FlatBatch& batch) const override;
    bool isEmpty() const override { return !sprite || color.a <= 0; }
protected:
    void OnEnable() override { Show(); }
    void OnDisable() override { Hide(); }
private:
    Asset<Sprite> sprite;
    Color color{1};
    Vec2 size{0}; // in world units; 0: the sprite's own
    bool facesCamera = false;
    mutable std::shared_ptr<const Texture> m_texture;
    mutable std::set<std::shared_ptr<const Texture>> m_shown; // kept alive, since animations repeat their frames
};
} // namespace engine
