#include "services/sdk/AdBox.h"

#include "engine/platform/Window.h"
#include "framework/extras/ui/LayoutHelpers.h"
#include "framework/ui/UIMgr.h"
#include "services/sdk/DeviceInfo.h"

namespace game {
static Vec2 Screen() { return engine::Window::size() / DisplayMetricsUtil::GetScale(); } // in dp

int AdBox::BannerHeight() { return int(engine::Window::size().x) / 5; }

AdBox AdBox::Around(const engine::RectTransform& middle, Vec2 size)
{
    if (size == SmartBanner)
        size = {Screen().x, float(BannerHeight()) / DisplayMetricsUtil::GetScale()};
    const auto [min, max] = RectTransformHelper::GetRectTransformViewPort(middle);
    const Vec2 seen = (min + max) / 2.0f;
    return {Vec2(seen.x, 1 - seen.y) * Screen() - size / 2.0f, size};
}

std::pair<Vec2, Vec2> AdBox::cornersIn(const SceneObject& flat) const
{
    const auto toLocal = [&flat](Vec2 position) {
        const Vec2 seen = position / Screen();
        return Vec2(flat.ToLocal(UIMgr::S().uiRoot().uiCamera()->ToWorld({seen.x, 1 - seen.y, 0})));
    };
    return {toLocal(corner), toLocal(corner + size)};
}
} // namespace game
