#pragma once
#include <utility>

#include "engine/ui/RectTransform.h"
#include "framework/Engine.h"

namespace game {
// The area of an ad that doesn't fill the screen, in dp from the upper left corner.
struct AdBox {
    static constexpr Vec2 Banner{320, 50}, MediumRectangle{300, 250}, IABBanner{468, 60}, Leaderboard{728, 90},
        WideSkyscraper{120, 600}, // common sizes
        SmartBanner{-1, -2};      // as wide as the screen, and as high as a banner at its edge
    Vec2 corner{0}, size{0};

    static int BannerHeight(); // of a SmartBanner, in pixels
    static AdBox Around(const engine::RectTransform& middle, Vec2 size);
    std::pair<Vec2, Vec2> cornersIn(const SceneObject& flat) const; // upper left and lower right, in its local space
};
} // namespace game
