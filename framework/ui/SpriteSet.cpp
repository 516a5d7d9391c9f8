#include "framework/ui/SpriteSet.h"

#include <algorithm>

namespace game {
using engine::Sprite;

Asset<Sprite> SpriteSet::Find(std::string_view name) const
{
    const auto found = std::ranges::find(m_SpriteList, name, [](const Asset<Sprite>& sprite) { return sprite.name(); });
    return found == m_SpriteList.end() ? nullptr : *found;
}

void SpriteSet::AddSprite(const Asset<Sprite>& sprite)
{
    if (sprite && !Find(sprite.name()))
        m_SpriteList.push_back(sprite);
}

Asset<Sprite> SpriteSet::FindSprite(const SceneObject& view, std::string_view name)
{
    Asset<Sprite> found;
    for (const auto& component : view.components())
        if (const auto* const set = dynamic_cast<const SpriteSet*>(component.get()))
            if (const Asset<Sprite> own = set->Find(name))
                found = own;
    if (found)
        return found;
    return view.parent() ? FindSprite(*view.parent(), name)
                         : engine::Assets::Load<Sprite>(name); // or a stand-in, after a log line
}
} // namespace game
