#include "tests/play/TestRandom.h"

#include <cstdlib>

namespace game {
std::uint32_t TestRandom::Seed()
{
    const char* const wanted = std::getenv("TIDEWOOD_SEED");
    return wanted ? std::uint32_t(std::atoll(wanted)) : std::random_device()();
}

double TestRandom::SecondsToPlay(double usual)
{
    const char* const wanted = std::getenv("TIDEWOOD_PLAY_SECONDS");
    return wanted ? std::atof(wanted) : usual;
}
} // namespace game
