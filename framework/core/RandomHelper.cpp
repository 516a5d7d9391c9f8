/*
 * Steps one shared seed and maps each draw into the requested range. An empty range still uses up
 * a draw, so the draws after it stay the same.
 */
#include "framework/core/RandomHelper.h"

namespace game {
std::int32_t RandomHelper::seed = 31;

// Unsigned arithmetic wraps on overflow, where signed would be undefined. Seed 31 gives 31 *
// 214013 + 2531011 = 9165414.
std::int32_t RandomHelper::CalSeed(std::int32_t last) { return std::int32_t(std::uint32_t(last) * 214013u + 2531011u); }

static std::int32_t Next() { return RandomHelper::seed = RandomHelper::CalSeed(RandomHelper::seed); }

std::int64_t RandomHelper::Range(std::int64_t from, std::int64_t below)
{
    const std::int32_t drawn = Next();
    const std::int64_t count = below - from;
    return count > 0 ? from + (drawn ^ (drawn >> 15)) % count : from; // no negative remainder: the sign bits cancel
}

int RandomHelper::Range(int from, int below)
{
    const std::int32_t drawn = Next();
    // A span above 2147483647 turns negative here and gives `from`.
    const std::int32_t count = std::int32_t(std::uint32_t(below) - std::uint32_t(from));
    // From seed 31, Range(0, 10) draws 9165414, mixes it to 9165681 and returns 1.
    return count > 0 ? from + (drawn ^ (drawn >> 15)) % count : from;
}

float RandomHelper::Range(float from, float to)
{
    constexpr float PRECISION = 1.0f / 65535;
    // The upper 16 bits, 0 to 65535, so the factor below runs from 0 to 1.
    const auto drawn = float(std::uint32_t(Next()) >> 16);
    return to > from ? from + (to - from) * (PRECISION * drawn) : from;
}

template <class T> static T RangeOf(T from, T to, int ownSeed)
{
    const std::int32_t kept = std::exchange(RandomHelper::seed, ownSeed);
    const T result = RandomHelper::Range(from, to);
    RandomHelper::seed = kept;
    return result;
}

int RandomHelper::Range(int from, int below, int ownSeed) { return RangeOf(from, below, ownSeed); }
float RandomHelper::Range(float from, float to, int ownSeed) { return RangeOf(from, to, ownSeed); }
} // namespace game
