#pragma once
#include "engine/assets/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/signs/WorldSign.h"

namespace game {
// A small sign with a picture, some words or both.
class WorldBubble : public WorldSign {
    COMPONENT(WorldBubble, WorldSign, m_Icon, m_Text)
public:
    void SetOwner(SignOwner owner) { m_owner = owner, m_isOwned = true; }
    void SetIcon(const Asset<engine::Sprite>& icon) { m_Icon->SetSprite(icon); }
    void SetText(std::string text) { m_Text->SetText(std::move(text)); }

    void Show(float size = 1); // pops in, unless it is already visible at this size
    void Hide();               // shrinks
    void HideAndDespawn();     // and returns to its pool
    bool isShown() const override { return m_size > 0; }
    SignKind kind() const override { return m_kind; }
protected:
    void OnEnable() override; // hidden at first, also when it is reused
    void OnFrame(float seconds) override;
private:
    Maybe<engine::Image> m_Icon;
    Maybe<engine::Text> m_Text;
    SignOwner m_owner;
    SignKind m_kind = SignKind::Label;
    float m_size = 0; // 0: hidden
    bool m_isOwned = false;
};
} // namespace game
