#pragma once
#include <algorithm>

#include "engine/ui/RectTransform.h"
#include "framework/Engine.h"

namespace game {
// Scales a group of images as a whole: as large as fits into its parent, like an Image that keeps its aspect ratio.
class KeepsShape : public Component {
    COMPONENT(KeepsShape, Component)
protected:
    void OnFrame(float) override
    {
        const engine::RectTransform &own = *engine::RectTransform::Of(object()),
                                    &parent = *engine::RectTransform::Of(*object().parent());
        const Vec2 share = parent.size() / own.size();
        object().SetLocalScale(std::min(share.x, share.y));
    }
};
} // namespace game
