#include "tests/play/TestRandom.h"

#include <cstdlib>

namespace game {
std::uint32_t TestRandom::Seed()
{
    const char* const text = std::getenv("TIDEWOOD_SEED");
    return text ? std::uint32_t(std::atoll(text)) : std::random_device()();
}

double TestRandom::SecondsToPlay(double usual)
{
    const char* const text = std::getenv("TIDEWOOD_PLAY_SECONDS");
    return text ? std::atof(text) : usual;
}
} // namespace game
