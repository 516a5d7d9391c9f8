#include "engine/tween/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
constexpr float PI = std::numbers::pi_v<float>;

static float InBack(float x, Overshoot overshoot)
{
    constexpr float DEFAULT = 1.70158f; // overshoots by a tenth
    const float strength = overshoot.strength > 0 ? overshoot.strength : DEFAULT;
    return x * x * ((strength + 1) * x - strength);
}

static float OutElastic(float x, Overshoot overshoot)
{
    const float height = std::max(1.0f, overshoot.strength), turn = 2 * PI / overshoot.period;
    return height * std::exp2(-10 * x) * std::sin(x * turn - std::asin(1 / height)) + 1;
}

static float OutBounce(float x)
{
    constexpr float STEEP = 7.5625f, WIDTH = 2.75f;
    if (x < 1 / WIDTH)
        return STEEP * x * x;
    if (x < 2 / WIDTH)
        return STEEP * (x - 1.5f / WIDTH) * (x - 1.5f / WIDTH) + 0.75f;
    if (x < 2.5f / WIDTH)
        return STEEP * (x - 2.25f / WIDTH) * (x - 2.25f / WIDTH) + 0.9375f;
    return STEEP * (x - 2.625f / WIDTH) * (x - 2.625f / WIDTH) + 0.984375f;
}

float Eased(Ease ease, float share, Overshoot overshoot)
{
    if (share <= 0)
        return 0;
    if (share >= 1)
        return 1;
    const float x = share, rest = 1 - share;
    switch (ease) {
    case Ease::Linear: return x;
    case Ease::InSine: return 1 - std::cos(x * PI / 2);
    case Ease::OutSine: return std::sin(x * PI / 2);
    case Ease::InOutSine: return (1 - std::cos(x * PI)) / 2;
    case Ease::InQuad: return x * x;
    case Ease::OutQuad: return 1 - rest * rest;
    case Ease::InOutQuad: return x < 0.5f ? 2 * x * x : 1 - 2 * rest * rest;
    case Ease::InCubic: return x * x * x;
    case Ease::OutCubic: return 1 - rest * rest * rest;
    case Ease::InQuart: return x * x * x * x;
    case Ease::InQuint: return x * x * x * x * x;
    case Ease::OutQuint: return 1 - rest * rest * rest * rest * rest;
    case Ease::InBack: return InBack(x, overshoot);
    case Ease::OutBack: return 1 - InBack(rest, overshoot);
    case Ease::OutElastic: return OutElastic(x, overshoot);
    case Ease::InOutBounce: return x < 0.5f ? (1 - OutBounce(1 - 2 * x)) / 2 : (1 + OutBounce(2 * x - 1)) / 2;
    }
    return x;
}
} // namespace engine
