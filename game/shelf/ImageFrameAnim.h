#pragma once
#include "engine/ui/Image.h"
#include "game/entities/FrameAnim.h"

namespace game {
// A flip-book on a panel.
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
