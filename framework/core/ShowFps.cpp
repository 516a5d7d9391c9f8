/*
 * Counts frames until over half a real second has passed: 30 in 0.6 gives 50.
 */
#include "framework/core/ShowFps.h"

#include <utility>

namespace game {
void ShowFps::OnFrame(float)
{
    ++i_Frames;
    const double passed = Clock::real() - f_LastInterval;
    if (passed <= 0.5)
        return;
    f_Fps = std::exchange(i_Frames, 0) / passed;
    f_LastInterval += passed;
}
} // namespace game
