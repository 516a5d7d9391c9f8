/*
 * Describes UI properties to the tween system as pairs of functions, one that reads the property
 * into a Vec4 and one that writes it back. The public functions hand their target, the matching
 * pair and the end value to TweenTo.
 */
#include "engine/ui/UiTweens.h"

namespace engine {
namespace {
// These casts are unchecked. The parameter types of the functions below ensure that each pair
// meets an object of the class it casts to.
Graphic& AsGraphic(Object& object) { return static_cast<Graphic&>(object); }
Image& AsImage(Object& object) { return static_cast<Image&>(object); }
RectTransform& AsRect(Object& object) { return static_cast<RectTransform&>(object); }

// A single number travels in x, and the writer ignores the other components.
constexpr TweenValue ALPHA{TweenPart::Alpha, [](Object& graphic) { return Vec4(AsGraphic(graphic).color().a); },
                           [](Object& graphic, Vec4 alpha) { AsGraphic(graphic).SetAlpha(alpha.x); }};
constexpr TweenValue FILL{TweenPart::Fill, [](Object& image) { return Vec4(AsImage(image).fill()); },
                          [](Object& image, Vec4 share) { AsImage(image).SetFill(share.x); }};
constexpr TweenValue PLACE{TweenPart::Place, [](Object& rect) { return Vec4(AsRect(rect).place(), 0, 0); },
                           [](Object& rect, Vec4 place) { AsRect(rect).SetPlace(Vec2(place)); }};
// Uses the same part as ALPHA, but changes the opacity of a RectTransform instead of a graphic's
// own color.
constexpr TweenValue OPACITY{TweenPart::Alpha, [](Object& rect) { return Vec4(AsRect(rect).opacity); },
                             [](Object& rect, Vec4 opacity) { AsRect(rect).opacity = opacity.x; }};
} // namespace

Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float seconds)
{
    return TweenTo(graphic, ALPHA, Vec4(alpha), seconds);
}
Tween FillTo(const Ref<Image>& image, float share, float seconds) { return TweenTo(image, FILL, Vec4(share), seconds); }
Tween PlaceTo(const Ref<RectTransform>& rect, Vec2 anchored, float seconds)
{
    return TweenTo(rect, PLACE, Vec4(anchored, 0, 0), seconds);
}
Tween OpacityTo(const Ref<RectTransform>& rect, float opacity, float seconds)
{
    return TweenTo(rect, OPACITY, Vec4(opacity), seconds);
}
} // namespace engine
