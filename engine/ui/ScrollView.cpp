#include "engine/ui/ScrollView.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/ui/RectTransform.h"

namespace engine {
static constexpr float GLIDE = 0.135f; // share of the speed that is left after a second
static constexpr float PULL = 12;      // speed per second, as a multiple of the remaining distance
static constexpr float NOTCH = 120;    // canvas units per notch of the mouse wheel
static constexpr float REACH = 0.55f;  // share of the view by which a finger can pull the content beyond its end

RectTransform& ScrollView::view() const { return viewport ? *viewport : object().FindOrAdd<RectTransform>(); }

Rect ScrollView::contentInView() const
{
    const Rect own = content->rect();
    const Vec2 at = content->object().localPosition(), scale = content->object().localScale();
    return {at + own.min * scale, at + own.max * scale};
}

Vec2 ScrollView::normalised() const
{
    if (!content)
        return {0, 1};
    const Rect inner = contentInView(), outer = view().rect();
    Vec2 share{0, 1};
    for (int axis = 0; axis < 2; ++axis)
        if (const float hidden = inner.size()[axis] - outer.size()[axis]; hidden > 0.01f)
            share[axis] = (outer.min[axis] - inner.min[axis]) / hidden;
    return share;
}

void ScrollView::SetNormalised(Vec2 share)
{
    if (!content)
        return;
    const Rect inner = contentInView(), outer = view().rect();
    Vec2 offset = outer.min - share * (inner.size() - outer.size()) - inner.min;
    for (int axis = 0; axis < 2; ++axis)
        if (inner.size()[axis] <= outer.size()[axis])
            offset[axis] = 0;
    Move(offset);
}

Vec2 ScrollView::Excess() const
{
    const Rect inner = contentInView(), outer = view().rect();
    Vec2 offset{0};
    for (int axis = 0; axis < 2; ++axis) {
        const float low = outer.min[axis] - inner.min[axis], high = outer.max[axis] - inner.max[axis];
        if (inner.size()[axis] <= outer.size()[axis])
            offset[axis] = axis == 0 ? low : high; // content that fits stays at its start
        else if (low < 0)
            offset[axis] = low;
        else if (high > 0)
            offset[axis] = high;
    }
    return offset * Vec2(isHorizontal, isVertical);
}

void ScrollView::Move(Vec2 offset)
{
    offset *= Vec2(isHorizontal, isVertical);
    if (offset != Vec2(0))
        content->SetPlace(content->place() + offset);
}

void ScrollView::OnDragBegin(Vec2 screen)
{
    m_isDragged = true;
    StopInertia();
    m_dragPoint = view().ToLocal(screen).value_or(Vec2(0));
}

void ScrollView::OnDrag(Vec2 screen)
{
    const std::optional<Vec2> point = content ? view().ToLocal(screen) : std::nullopt;
    if (!m_isDragged || !point)
        return;
    Vec2 offset = *point - std::exchange(m_dragPoint, *point);
    const Vec2 excess = Excess(), size = view().size();
    for (int axis = 0; axis < 2; ++axis)
        if (isElastic && excess[axis] * offset[axis] < 0) // pulling gets harder with the distance
            offset[axis] *= REACH * std::max(0.0f, 1 - std::abs(excess[axis]) / (size[axis] * REACH));
    Move(offset);
    if (!isElastic)
        Move(Excess());
}

void ScrollView::OnDragEnd(Vec2) { m_isDragged = false; }

void ScrollView::OnWheel(Vec2 notches)
{
    m_speed = Vec2(0);
    m_wheelDistance += isVertical ? Vec2(0, -notches.y * NOTCH) : Vec2((notches.y - notches.x) * NOTCH, 0);
}

void ScrollView::OnDisable() // it won't receive the end of the drag
{
    m_isDragged = false;
    StopInertia();
}

// Uses the unscaled clock, so that lists work while the world is paused.
void ScrollView::OnLateFrame(float)
{
    const float seconds = float(Clock::unscaled() - std::exchange(m_lastTime, Clock::unscaled()));
    if (!content || seconds <= 0 || seconds > 1)
        return;
    if (m_isDragged) {
        const Vec2 at = content->place();
        m_speed = glm::mix(m_speed, (at - m_seen) / seconds, std::min(1.0f, seconds * 20));
        m_seen = at;
        return;
    }
    if (m_wheelDistance != Vec2(0)) {
        const Vec2 step =
            glm::length(m_wheelDistance) < 1 ? m_wheelDistance : m_wheelDistance * std::min(1.0f, seconds * PULL);
        m_wheelDistance -= step;
        Move(step);
        Move(Excess()); // the wheel can't scroll beyond the ends
    }
    const Vec2 excess = Excess();
    for (int axis = 0; axis < 2; ++axis)
        if (excess[axis] != 0)
            m_speed[axis] = 0;
    m_speed *= std::pow(GLIDE, seconds);
    if (glm::length(m_speed) < 5)
        m_speed = Vec2(0);
    Vec2 offset = m_speed * seconds;
    for (int axis = 0; axis < 2; ++axis)
        if (excess[axis] != 0)
            offset[axis] = !isElastic || std::abs(excess[axis]) < 0.5f ? excess[axis]
                                                                       : excess[axis] * std::min(1.0f, seconds * PULL);
    Move(offset);
    m_seen = content->place();
}
} // namespace engine
