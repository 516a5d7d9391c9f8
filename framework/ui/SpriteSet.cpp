#include "framework/ui/SpriteSet.h"

#include <algorithm>

#include "framework/core/Log.h"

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

Asset<Sprite> SpriteSet::FindSprite(const SceneObject& view, std::string_view name, bool isGlobal)
{
    Asset<Sprite> found;
    for (const auto& component : view.components())
        if (const auto* const set = dynamic_cast<const SpriteSet*>(component.get()))
            if (const Asset<Sprite> own = set->Find(name))
                found = own;
    if (found)
        return found;
    if (view.parent())
        return FindSprite(*view.parent(), name, isGlobal);
    if (isGlobal && !engine::Pack::FindAll(name).empty())
        return engine::Assets::Load<Sprite>(name);
    Log::w("Not Find Sprite:{0}", name);
    return nullptr;
}
} // namespace game
