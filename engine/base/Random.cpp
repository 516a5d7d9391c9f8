#include "engine/base/Random.h"

#include <cmath>

namespace engine {
static std::uint64_t s_randomState = 0x9E3779B97F4A7C15;

static std::uint32_t Next() // SplitMix64
{
    std::uint64_t z = s_randomState += 0x9E3779B97F4A7C15;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    return std::uint32_t((z ^ (z >> 31)) >> 32);
}

float Random::Range(float from, float to) { return from + (to - from) * float(Next() >> 8) / float(1 << 24); }

int Random::Range(int from, int below)
{
    return below > from ? from + int(std::uint64_t(Next()) * std::uint64_t(std::int64_t(below) - from) >> 32) : from;
}

Vec2 Random::InUnitCircle()
{
    const float angle = Range(0.0f, 2 * float(M_PI)), radius = std::sqrt(Range(0.0f, 1.0f));
    return {radius * std::cos(angle), radius * std::sin(angle)};
}
} // namespace engine
