#pragma once
#include <cstdint>

namespace engine {
// clang-format off
enum class Ease : std::uint8_t {
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InQuart, InQuint, OutQuint,
    InBack, OutBack, OutElastic, InOutBounce
};
// clang-format on

// How far Back and Elastic overshoot; strengths below 1 have no effect on Elastic. `period` is the length of its
// swings, relative to the whole time.
struct Overshoot {
    float strength = 0; // 0: the default
    float period = 0.3f;
};

// Maps 0 to 0 and 1 to 1. Back and Elastic overshoot in between.
float Eased(Ease ease, float share, Overshoot overshoot = {});
} // namespace engine
