#include "game/entities/FrameAnim.h"

namespace game {
void FrameAnim::OnStart()
{
    if (mAutoPlay)
        Play(mReverse);
}

void FrameAnim::Play(bool isReverse)
{
    mReverse = isReverse;
    _mStartPlay = !mSprites.empty();
}

void FrameAnim::ResetAndStop()
{
    _mStartPlay = false;
    _mFrameIndex = 0;
    if (!mSprites.empty())
        Show(mSprites.front());
}

// Advances by at most one picture per frame; leftover time is dropped.
void FrameAnim::OnFrame(float seconds)
{
    if (!_mStartPlay)
        return;
    if (_mTimer <= 1 / mFrameRate) {
        _mTimer += seconds;
        return;
    }
    _mTimer = 0;
    const int count = int(mSprites.size());
    _mFrameIndex += mReverse ? -1 : 1;
    if (mLoop)
        _mFrameIndex = (_mFrameIndex + count) % count;
    if (_mFrameIndex >= 0 && _mFrameIndex < count)
        return Show(mSprites[std::size_t(_mFrameIndex)]);
    _mStartPlay = false;
    cbOnSinglePlayFinished(mReverse);
}
} // namespace game
