#pragma once
#include <cstdint>
#include <random>

namespace game {
// Random choices for monkey tests. Each run differs: a failure prints its seed, and TIDEWOOD_SEED=SEED repeats the run.
// TIDEWOOD_PLAY_SECONDS=3600 plays for an hour of game time on each island.
//
//     const std::uint32_t seed = TestRandom::Seed();
//     SCOPED_TRACE(Format("TIDEWOOD_SEED={0}", seed));
class TestRandom {
public:
    static std::uint32_t Seed();
    static double SecondsToPlay(double usual); // usual if TIDEWOOD_PLAY_SECONDS isn't set

    explicit TestRandom(std::uint32_t seed) : m_random(seed) {}
    int Below(int end) { return int(m_random() % std::uint32_t(end)); }
    bool OneIn(int count) { return Below(count) == 0; }
    double UpTo(double maximum) { return maximum * Below(1000) / 1000; }
    template <class List> auto& OneOf(List& list) { return list[std::size_t(Below(int(std::size(list))))]; }
private:
    std::mt19937 m_random;
};
} // namespace game
