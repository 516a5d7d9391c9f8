#include "game/signs/WorldBubble.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"

namespace game {
Vec2 WithinReach(const SceneObject& sign, Vec2 place)
{
    constexpr float TOP = 290, SIDE = 140;
    const engine::RectTransform *const flat = engine::RectTransform::Of(sign), *const screen =
                                                                                   sign.parent()
                                                                                       ? engine::RectTransform::Of(
                                                                                             *sign.parent())
                                                                                       : nullptr;
    if (!flat || !screen)
        return place;
    const engine::Rect free = screen->rect(), own = flat->rect();
    const float least = free.min.x + SIDE - own.min.x, most = free.max.x - SIDE - own.max.x;
    return {std::clamp(place.x, least, std::max(least, most)), std::min(place.y, free.max.y - TOP - own.max.y)};
}

void WorldBubble::OnEnable()
{
    m_isShown = false;
    m_lift = 0;
    object().SetLocalScale(0);
}

void WorldBubble::OnFrame(float)
{
    if (!m_isOwned || m_owner.isThere())
        return;
    m_isOwned = false;
    object().pool() ? HideAndDespawn() : Hide();
}

Vec2 WorldBubble::Settle(Vec2 place) const
{
    return (object().Find<engine::Button>() ? WithinReach(object(), place) : place) + Vec2(0, m_lift);
}

void WorldBubble::Follow(Vec3 place, Vec3 offset)
{
    m_target = nullptr;
    m_place = place;
    m_isBound = true;
    SetWorldOffset(offset);
}

void WorldBubble::Follow(const Ref<SceneObject>& target, Vec3 offset)
{
    m_target = target;
    m_isBound = true;
    SetWorldOffset(offset);
}

void WorldBubble::Show()
{
    if (!std::exchange(m_isShown, true))
        engine::ScaleTo(object(), 1, 0.3f).With(engine::Ease::OutBack);
}

void WorldBubble::Hide()
{
    if (std::exchange(m_isShown, false))
        engine::ScaleTo(object(), 0, 0.3f);
}

void WorldBubble::HideAndDespawn()
{
    m_isShown = false;
    engine::ScaleTo(object(), 0, 0.3f).ThenDespawn();
}
} // namespace game
