#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Sprite.h"
#include "framework/Engine.h"

namespace game {
// Sprites that a view provides by name, such as an island's own flag instead of the default one. If an object has
// several sets, the last one with that name wins.
class SpriteSet : public Component {
    COMPONENT(SpriteSet, Component, m_AtlasName, m_SpriteList)
public:
    // Searches the sets from the view upwards and then, if isGlobal, all sprites of the game. Null, with a warning, if
    // there is none: the view may then show another one.
    static Asset<engine::Sprite> FindSprite(const SceneObject& view, std::string_view name, bool isGlobal = true);

    const std::string& atlasName() const { return m_AtlasName; }
    Asset<engine::Sprite> Find(std::string_view name) const;
    void AddSprite(const Asset<engine::Sprite>& sprite); // keeps an existing one of the same name
    void ClearAllSprites() { m_SpriteList.clear(); }
private:
    std::string m_AtlasName;
    std::vector<Asset<engine::Sprite>> m_SpriteList;
};
} // namespace game
