#pragma once
#include "engine/ui/Image.h"
#include "game/entities/FrameAnim.h"

namespace game {
// Frame-by-frame animation of an image on a panel.
class ImageFrameAnim : public FrameAnim {
    COMPONENT(ImageFrameAnim, FrameAnim)
protected:
    void Show(const Asset<engine::Sprite>& picture) override
    {
        if (const auto target = object().Find<engine::Image>())
            target->SetSprite(picture);
    }
};
} // namespace game
