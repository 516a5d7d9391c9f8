#include "services/ads/AdTables.h"

#include <algorithm>

namespace game {
void TDAdConfig::Reset()
{
    std::ranges::transform(adPlatform, adPlatform.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
}

static float Pixels(std::string_view type, float value, float screen)
{
    return type == "Pixel" ? std::trunc(value) : type == "Ratio" ? std::trunc(value * screen) : 0;
}

Vec2 TDAdNativeView::pixels(Vec2 screen) const
{
    return {Pixels(widthType, width, screen.x), Pixels(heightType, height, screen.y)};
}
} // namespace game
