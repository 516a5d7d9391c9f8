#pragma once
#include "engine/assets/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/WorldUI.h"

namespace game {
// Who has asked for a sign. With him it goes, also when he ends in the middle of a frame: nobody takes signs down.
class SignOwner {
public:
    SignOwner() = default;
    SignOwner(const Component& owner) : m_owner(owner) {}
    bool isThere() const { return m_owner && !m_owner->isDying() && !m_owner->object().isDying(); }
    bool operator==(const SignOwner&) const = default;
private:
    Ref<const Component> m_owner;
};

// What a finger is meant to reach stays between the buttons of the main screen.
Vec2 WithinReach(const SceneObject& sign, Vec2 place);

// A small sign with a picture, some words or both, over a point of the world or over something that moves.
class WorldBubble : public WorldUI {
    COMPONENT(WorldBubble, WorldUI, m_Icon, m_Text)
public:
    void Follow(Vec3 place, Vec3 offset);
    void Follow(const Ref<SceneObject>& target, Vec3 offset);
    void StandFor(SignOwner owner) { m_owner = owner, m_isOwned = true; }
    void SetIcon(const Asset<engine::Sprite>& icon) { m_Icon->SetSprite(icon); }
    void SetText(std::string text) { m_Text->SetText(std::move(text)); }

    void Show();           // pops in, unless it is there
    void Hide();           // shrinks
    void HideAndDespawn(); // and goes back to its pool
    bool isShown() const { return m_isShown; }
    float lift() const { return m_lift; } // above its place, where another sign stands
    void SetLift(float lift) { m_lift = lift, SetDirty(); }
protected:
    void OnEnable() override; // unseen at first, also when it is used again
    void OnFrame(float seconds) override;
    Vec3 point() const override { return m_target ? m_target->position() : m_place; }
    bool isBound() const override { return m_isBound; }
    Vec2 Settle(Vec2 place) const override;
private:
    Maybe<engine::Image> m_Icon;
    Maybe<engine::Text> m_Text;
    Ref<SceneObject> m_target;
    Vec3 m_place{0};
    SignOwner m_owner;
    float m_lift = 0;
    bool m_isBound = false, m_isShown = false, m_isOwned = false;
};
} // namespace game
