#include "game/signs/WorldBubble.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "framework/core/EventSystem.h"

namespace game {
void WorldBubble::OnEnable()
{
    m_kind = object().Find<engine::Button>() ? SignKind::Button : SignKind::Label;
    m_size = 0;
    SetShift(Vec2(0));
    object().SetLocalScale(0);
}

void WorldBubble::OnFrame(float)
{
    if (!m_isOwned || m_owner.isAlive())
        return;
    m_isOwned = false;
    object().pool() ? HideAndDespawn() : Hide();
}

void WorldBubble::Show(float size)
{
    if (std::exchange(m_size, size) == size)
        return;
    const auto tell = [this] {
        if (kind() == SignKind::Button) // a lesson may wait for it
            Send(Events::OnPanelUpdate);
    };
    engine::ScaleTo(object(), size, 0.3f).With(engine::Ease::OutBack).Then({this, tell});
}

void WorldBubble::Hide()
{
    if (std::exchange(m_size, 0) > 0)
        engine::ScaleTo(object(), 0, 0.3f);
}

void WorldBubble::HideAndDespawn()
{
    m_size = 0;
    engine::ScaleTo(object(), 0, 0.3f).ThenDespawn();
}
} // namespace game
