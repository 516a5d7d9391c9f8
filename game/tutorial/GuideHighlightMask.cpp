#include "game/tutorial/GuideHighlightMask.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "framework/ui/UIMgr.h"

namespace game {
using engine::Rect, engine::RectTransform;

void GuideHighlightMask::FocusOn(Ref<SceneObject> target, Shape shape)
{
    constexpr float START = 1500, ROOM = 12, PULSE = 14;
    m_Target = target;
    m_Shape = shape;
    m_margin = START;
    const auto grow = [this](float now) { m_margin = now; };
    const auto breathe = [this, grow] {
        engine::Animate(*this, ROOM, ROOM + PULSE, 1, grow).Repeat(-1, engine::Loop::BackAndForth).Unscaled();
    };
    engine::Animate(*this, START, ROOM, 0.3f, grow).Unscaled().Then({this, breathe});
    OnFrame(0);
}

static Rect PlaceOnCanvas(const RectTransform& widget)
{
    const SceneObject& canvas = UIMgr::S().uiRoot().rootCanvas()->object();
    const auto corners = widget.corners();
    return {Vec2(canvas.ToLocal(corners[0])), Vec2(canvas.ToLocal(corners[2]))};
}

static Rect SeenPart(const SceneObject& widget)
{
    const Rect whole = PlaceOnCanvas(*RectTransform::Of(widget));
    const auto list = widget.FindAbove<engine::ScrollView>();
    return list
               ? CommonArea(whole, PlaceOnCanvas(list->viewport ? *list->viewport : *RectTransform::Of(list->object())))
               : whole;
}

Vec3 GuideHighlightMask::SizeFor(Vec2 half) const
{
    constexpr float ROUND = 1.3f; // aspect ratio up to which a widget gets a circle
    const float shorter = std::min(half.x, half.y), longer = std::max(half.x, half.y);
    const bool isCircle = m_Shape == Shape::Circle || (m_Shape == Shape::NONE && longer < ROUND * shorter);
    if (isCircle)
        return Vec3(longer + m_margin);
    return {half + m_margin, m_Shape == Shape::Square ? 0 : shorter * m_RadiumRadio + m_margin};
}

void GuideHighlightMask::OnFrame(float)
{
    const Ref<engine::Image> dark = object().Find<engine::Image>();
    if (!m_Target || !dark)
        return;
    const Rect seen = SeenPart(*m_Target);
    dark->SetInput("_Position", Vec3(seen.middle(), 0));
    dark->SetInput("_Size", SizeFor(seen.size() / 2.0f));
}
} // namespace game
