#include "engine/scene/Breath.h"

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"

namespace engine {
static double s_begin = 0;

void Breath::BeginFrame() { s_begin = Clock::real(); }
double Breath::spent() { return Clock::real() - s_begin; }

bool Breath::isDue()
{
    constexpr double ENOUGH = 0.016; // seconds; the last piece of work may exceed it
    return s_isStepped || (!Frame::isStepped() && spent() > ENOUGH);
}
} // namespace engine
