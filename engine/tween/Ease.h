#pragma once
#include <cstdint>

namespace engine {
// clang-format off
enum class Ease : std::uint8_t {
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InQuart, InQuint, OutQuint,
    InBack, OutBack, OutElastic, InOutBounce
};
// clang-format on

// How far Back and Elastic go beyond; strengths below 1 leave Elastic as it is. Its swings last so much of the whole time.
struct Swing {
    float strength = 0; // 0: as usual
    float period = 0.3f;
};

// 0 gives 0 and 1 gives 1; Back and Elastic go beyond between them.
float Eased(Ease ease, float share, Swing swing = {});
} // namespace engine
