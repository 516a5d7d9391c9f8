#pragma once
#include <vector>

#include "engine/assets/Sprite.h"
#include "engine/render/SpriteRenderer.h"
#include "framework/Engine.h"

namespace game {
// Shows a series of pictures as an animation. At the end it starts again, or stops and runs the callback.
class FrameAnim : public Component {
    COMPONENT(FrameAnim, Component, mSprites, mFrameRate, mAutoPlay, mLoop, mReverse)
public:
    void Play(bool isReverse); // continues from the current picture
    void ResetAndStop();       // shows the first picture
    int frame() const { return _mFrameIndex; }

    Run<bool> cbOnSinglePlayFinished; // whether it was played backwards
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
    virtual void Show(const Asset<engine::Sprite>& /*picture*/) {}
private:
    std::vector<Asset<engine::Sprite>> mSprites;
    float mFrameRate = 30; // pictures a second
    bool mAutoPlay = true, mLoop = false, mReverse = false;
    bool _mStartPlay = false;
    int _mFrameIndex = 0;
    float _mTimer = 0; // seconds since the last change
};

class SpriteRenderFrameAnim : public FrameAnim {
    COMPONENT(SpriteRenderFrameAnim, FrameAnim)
protected:
    void Show(const Asset<engine::Sprite>& picture) override
    {
        if (const auto target = object().Find<engine::SpriteRenderer>())
            target->SetSprite(picture);
    }
};
} // namespace game
