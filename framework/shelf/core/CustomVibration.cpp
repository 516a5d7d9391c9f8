#include "framework/shelf/core/CustomVibration.h"

#include "framework/core/CustomExtensions.h"

namespace game {
void CustomVibration::Vibrate(std::vector<int> pattern, int repeat)
{
    Cancel();
    Play(std::move(pattern), repeat);
}

Routine CustomVibration::Play(std::vector<int> pattern, int repeat)
{
    const auto begin = std::size_t(repeat < 0 ? int(pattern.size()) : repeat);
    for (std::size_t i = 0; i < pattern.size(); i = i + 1 < pattern.size() ? i + 1 : begin) {
        if (i % 2 == 1)
            CustomExtensions::DoBuzz(pattern[i]);
        co_await engine::RealSeconds(float(pattern[i]) / 1000);
    }
}
} // namespace game
