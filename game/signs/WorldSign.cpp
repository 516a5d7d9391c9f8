#include "game/signs/WorldSign.h"

#include <algorithm>

#include "engine/ui/RectTransform.h"

namespace game {
using engine::Rect;

// Keeps a sign completely visible at the side edges while its target is in view.
static Vec2 clampedToView(const Rect& screen, const Rect& own, Vec2 place)
{
    constexpr float MARGIN = 8;
    const float left = std::max(0.0f, screen.min.x + MARGIN - own.min.x - place.x),
                right = std::max(0.0f, place.x + own.max.x + MARGIN - screen.max.x);
    return place + Vec2(std::min(left, MARGIN - own.min.x) - std::min(right, MARGIN + own.max.x), 0);
}

// Keeps a tappable or passing sign between the buttons of the main screen. If its target is out of view, the sign is,
// too; otherwise a tap would buy something that the player doesn't see.
static Vec2 clampedToTapArea(const Rect& screen, const Rect& own, Vec2 place)
{
    constexpr float TOP = 310, LEFT = 140, RIGHT = 110;
    if (!screen.has(place))
        return place;
    const float least = screen.min.x + LEFT - own.min.x, most = screen.max.x - RIGHT - own.max.x;
    return {std::clamp(place.x, least, std::max(least, most)), std::min(place.y, screen.max.y - TOP - own.max.y)};
}

void WorldSign::Follow(Vec3 place, Vec3 offset)
{
    m_target = nullptr;
    m_place = place;
    m_isBound = true;
    SetWorldOffset(offset);
}

void WorldSign::Follow(const Ref<SceneObject>& target, Vec3 offset)
{
    m_target = target;
    m_isBound = true;
    SetWorldOffset(offset);
}

// The tail points at the sign's target as far as it can.
void WorldSign::SetShift(Vec2 shift)
{
    constexpr float CORNER = 32;
    m_shift = shift;
    SetDirty();
    if (const Ref<SceneObject> tail = object().Child("tail")) {
        engine::RectTransform& place = *engine::RectTransform::Of(*tail);
        const float most = std::max(0.0f, engine::RectTransform::Of(object())->rect().size().x / 2 - CORNER);
        place.SetPlace({std::clamp(-shift.x, -most, most), place.place().y});
    }
}

Vec2 WorldSign::AdjustPosition(Vec2 place) const
{
    const engine::RectTransform* const own = engine::RectTransform::Of(object());
    const engine::RectTransform* const screen =
        object().parent() ? engine::RectTransform::Of(*object().parent()) : nullptr;
    if (!own || !screen)
        return place;
    if (m_IsPassing) { // moves all of them by the same distance, so that they stay scattered
        constexpr Vec3 USUAL{0, 1, 0};
        const Vec2 middle(object().parent()->ToLocal(ScenePosToUIPos(point() + USUAL)));
        return place - middle +
               clampedToTapArea(screen->rect(), own->rect(), clampedToView(screen->rect(), own->rect(), middle));
    }
    const auto settle = kind() == SignKind::Label ? &clampedToView : &clampedToTapArea;
    return settle(screen->rect(), own->rect(), place) + m_shift;
}
} // namespace game
