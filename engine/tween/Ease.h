#pragma once
#include <cstdint>

namespace engine {
// clang-format off
enum class Ease : std::uint8_t {
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InQuart, InQuint, OutQuint,
    InBack, OutBack, OutElastic, InOutBounce
};
// clang-format on

float Eased(Ease ease, float share); // 0 gives 0 and 1 gives 1; Back and Elastic go beyond between them
} // namespace engine
