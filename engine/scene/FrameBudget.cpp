#include "engine/scene/FrameBudget.h"

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"

namespace engine {
static double s_begin = 0;

void FrameBudget::BeginFrame() { s_begin = Clock::real(); }
double FrameBudget::spent() { return Clock::real() - s_begin; }

bool FrameBudget::isExceeded()
{
    constexpr double ENOUGH = 0.016; // seconds; the last piece of work may exceed it
    return s_isOnePiecePerFrame || (!Frame::isStepped() && spent() > ENOUGH);
}
} // namespace engine
