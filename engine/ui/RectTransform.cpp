#include "engine/ui/RectTransform.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"

namespace engine {
RectTransform* RectTransform::Of(const SceneObject& object)
{
    static const ComponentClass& own = Classes<Component>::Of<RectTransform>();
    for (const auto& component : object.components())
        if (&component->type() == &own)
            return static_cast<RectTransform*>(component.get());
    return nullptr;
}

// Cached until the object's components change.
const RectTransform::Parts& RectTransform::parts() const
{
    std::size_t mark = 1;
    for (const auto& component : object().components())
        mark = (mark * 31 + std::size_t(component.get())) * 31 + std::size_t(&component->type()) + component->isDying();
    if (mark == m_partsMark)
        return m_parts;
    m_partsMark = mark;
    m_parts = {};
    const auto take = [](auto*& place, Component& component) {
        if (auto* const found = dynamic_cast<std::remove_reference_t<decltype(place)>>(&component); found && !place)
            place = found;
    };
    for (const auto& component : object().components()) {
        if (component->isDying())
            continue;
        take(m_parts.graphic, *component);
        take(m_parts.canvas, *component);
        take(m_parts.tester, *component);
        take(m_parts.mask, *component);
        take(m_parts.group, *component);
    }
    return m_parts;
}

Vec2 RectTransform::wantedSize(Vec2 given) const
{
    if (!fitsWidth && !fitsHeight)
        return given;
    const auto content = [&own = parts()](float width) {
        const Vec2 size = own.graphic ? own.graphic->wantedSize(width) : Vec2(0);
        return own.group ? glm::max(size, own.group->wantedSize()) : size;
    };
    if (fitsWidth)
        given.x = std::max(given.x, content(Graphic::ANY_WIDTH).x);
    if (fitsHeight)
        given.y = std::max(given.y, content(given.x).y);
    return given;
}

void RectTransform::FitInto(const Rect& outer, const SceneObject* parent)
{
    const Vec3 local = object().localPosition();
    const bool isNew = parent != m_parent;
    if (isNew)
        m_groupRect.reset();
    m_parent = parent;
    m_size = wantedSize((m_anchorMax - m_anchorMin) * outer.size() + m_sizeDelta);
    const Vec2 reference = outer.at(glm::mix(m_anchorMin, m_anchorMax, m_pivot));
    // Keeps the local position if a row, column or grid has set it, or if the object has moved to a new parent with its
    // position in the world preserved.
    const bool isKept = m_groupRect || (isNew && Vec2(local) != m_seen);
    const Vec2 place = isKept ? Vec2(local) : Vec2(local) + reference - m_reference;
    m_reference = reference;
    m_seen = place;
    if (place != Vec2(local))
        object().SetLocalPosition({place, local.z});
}

void RectTransform::PlaceInGroup(const Rect& place, const Rect& outer)
{
    if (m_groupRect == place) // a tween may move it until the layout changes
        return;
    m_groupRect = place;
    m_size = place.size();
    const Vec2 delta = m_size - (m_anchorMax - m_anchorMin) * outer.size();
    m_sizeDelta = {fitsWidth ? m_sizeDelta.x : delta.x, fitsHeight ? m_sizeDelta.y : delta.y};
    m_reference = outer.at(glm::mix(m_anchorMin, m_anchorMax, m_pivot));
    m_seen = place.at(m_pivot);
    object().SetLocalPosition({m_seen, object().localPosition().z});
}

void RectTransform::SetRootSize(Vec2 size)
{
    m_anchorMin = m_anchorMax = m_pivot = Vec2(0.5f);
    m_sizeDelta = size;
}

// Updates everything from the canvas down to here, since each level depends on the one above.
void RectTransform::UpdateLayout() const
{
    auto& self = const_cast<RectTransform&>(*this);
    const SceneObject* const parent = object().parent().get();
    RectTransform* above = nullptr;
    for (const SceneObject* outer = parent; outer && !above; outer = outer->parent().get())
        above = Of(*outer);
    if (Canvas* const canvas = parts().canvas; canvas && (!above || canvas->isRoot())) {
        canvas->Fit(self);
        above = nullptr;
    }
    if (!above)
        return self.FitInto({}, parent);
    above->UpdateLayout();
    self.FitInto(above->currentRect(), parent);
    if (LayoutGroup* const group = above->parts().group; group && group->isEnabled())
        group->Arrange(*above);
}

Vec2 RectTransform::size() const
{
    UpdateLayout();
    return m_size;
}

void RectTransform::SetSize(Vec2 size) { SetSizeDelta(m_sizeDelta + size - this->size()); }

void RectTransform::SetSizeDelta(Vec2 delta)
{
    m_sizeDelta = delta;
    m_groupRect.reset();
}

Vec2 RectTransform::place() const
{
    UpdateLayout();
    return m_seen - m_reference;
}

void RectTransform::SetPlace(Vec2 anchored)
{
    UpdateLayout();
    m_seen = m_reference + anchored;
    object().SetLocalPosition({m_seen, object().localPosition().z});
}

Rect RectTransform::rect() const
{
    UpdateLayout();
    return currentRect();
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max)
{
    UpdateLayout();
    m_anchorMin = min;
    m_anchorMax = max;
}

void RectTransform::SetPivot(Vec2 pivot)
{
    UpdateLayout();
    m_pivot = pivot;
}

void RectTransform::SetOffsets(Vec2 min, Vec2 max)
{
    SetSizeDelta(max - min);
    SetPlace(min + m_sizeDelta * m_pivot);
}

std::array<Vec3, 4> RectTransform::corners() const
{
    const Rect own = rect();
    const auto world = [this](float x, float y) { return object().ToWorld({x, y, 0}); };
    return {world(own.min.x, own.min.y), world(own.min.x, own.max.y), world(own.max.x, own.max.y),
            world(own.max.x, own.min.y)};
}

std::optional<Vec2> RectTransform::ToLocal(Vec2 screen) const
{
    UpdateLayout();
    return Canvas::ToLocal(object(), screen);
}
} // namespace engine
