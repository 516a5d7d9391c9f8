#include "engine/animation/Animation.h"

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/LimbSolver.h"
#include "engine/scene/Frame.h"

namespace engine {
void StartAnimation()
{
    Classes<Component>::Add<Animator, LimbSolver, ClipPlayer>();
    Frame::On(Stage::Animation, "figures", Animator::Run);
    Frame::On(Stage::Animation, "props", ClipPlayer::Run);
}
} // namespace engine
