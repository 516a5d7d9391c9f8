#pragma once
#include "engine/assets/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/WorldUI.h"

namespace game {
// A small sign with a picture, some words or both, over a point of the world or over something that moves.
class WorldBubble : public WorldUI {
    COMPONENT(WorldBubble, WorldUI, m_Icon, m_Text)
public:
    void Follow(Vec3 place, Vec3 offset);
    void Follow(const Ref<SceneObject>& target, Vec3 offset);
    void SetIcon(const Asset<engine::Sprite>& icon) { m_Icon->SetSprite(icon); }
    void SetText(std::string text) { m_Text->SetText(std::move(text)); }

    void Show();           // pops in, unless it is there
    void Hide();           // shrinks
    void HideAndDespawn(); // and goes back to its pool
    bool isShown() const { return m_isShown; }
protected:
    void OnEnable() override; // unseen at first, also when it is used again
    Vec3 point() const override { return m_target ? m_target->position() : m_place; }
    bool isBound() const override { return m_isBound; }
private:
    Maybe<engine::Image> m_Icon;
    Maybe<engine::Text> m_Text;
    Ref<SceneObject> m_target;
    Vec3 m_place{0};
    bool m_isBound = false, m_isShown = false;
};
} // namespace game
