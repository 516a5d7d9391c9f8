#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Sprite.h"
#include "framework/Engine.h"

namespace game {
// Pictures that a view brings along, by their names: an island's own flag, for instance, where all others have the usual
// one. An object may have several sets, and the last one that knows a name counts.
class SpriteSet : public Component {
    COMPONENT(SpriteSet, Component, m_AtlasName, m_SpriteList)
public:
    // From the view upwards, and at last among all pictures of the game, unless those are ruled out. None, and a warning,
    // when there is no such picture: the view may then show another one.
    static Asset<engine::Sprite> FindSprite(const SceneObject& view, std::string_view name, bool isGlobal = true);

    const std::string& atlasName() const { return m_AtlasName; }
    Asset<engine::Sprite> Find(std::string_view name) const;
    void AddSprite(const Asset<engine::Sprite>& sprite); // the first of a name stays
    void ClearAllSprites() { m_SpriteList.clear(); }
private:
    std::string m_AtlasName;
    std::vector<Asset<engine::Sprite>> m_SpriteList;
};
} // namespace game
