#include "game/signs/WorldBubble.h"

#include <algorithm>
#include <optional>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"

namespace game {
namespace {
struct Room {
    engine::Rect screen, own;
};

std::optional<Room> RoomOf(const SceneObject& sign)
{
    const engine::RectTransform* const flat = engine::RectTransform::Of(sign);
    const engine::RectTransform* const screen = sign.parent() ? engine::RectTransform::Of(*sign.parent()) : nullptr;
    return flat && screen ? std::optional(Room{screen->rect(), flat->rect()}) : std::nullopt;
}

// Whole at the side edges, as long as what it stands for is in view.
Vec2 InView(const SceneObject& sign, Vec2 place)
{
    constexpr float MARGIN = 8;
    const std::optional<Room> room = RoomOf(sign);
    if (!room)
        return place;
    const auto& [screen, own] = *room;
    const float left = std::max(0.0f, screen.min.x + MARGIN - own.min.x - place.x),
                right = std::max(0.0f, place.x + own.max.x + MARGIN - screen.max.x);
    return place + Vec2(std::min(left, MARGIN - own.min.x) - std::min(right, MARGIN + own.max.x), 0);
}
} // namespace

Vec2 WithinReach(const SceneObject& sign, Vec2 place)
{
    constexpr float TOP = 290, SIDE = 140;
    const std::optional<Room> room = RoomOf(sign);
    if (!room)
        return place;
    const auto& [free, own] = *room;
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
    return (object().Find<engine::Button>() ? WithinReach(object(), place) : InView(object(), place)) + Vec2(0, m_lift);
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
