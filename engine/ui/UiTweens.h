/*
 * Functions that make a tween for one property of a UI element, given the end value and the
 * duration in seconds.
 */
#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

namespace engine {
Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float seconds);
Tween FillTo(const Ref<Image>& image, float share, float seconds);
Tween PlaceTo(const Ref<RectTransform>& rect, Vec2 anchored, float seconds);
Tween OpacityTo(const Ref<RectTransform>& rect, float opacity, float seconds); // affects everything below it
} // namespace engine
