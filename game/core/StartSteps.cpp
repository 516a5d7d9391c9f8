#include "game/core/StartSteps.h"

#include <array>
#include <string>

#include "framework/Engine.h"

namespace game {
static std::array<void (*)(), std::size_t(StartStep::Count)> s_steps;

void StartSteps::Set(StartStep step, void (*work)()) { s_steps.at(std::size_t(step)) = work; }

void StartSteps::Run(StartStep step)
{
    if (const auto work = s_steps.at(std::size_t(step)))
        Guard("start step " + std::to_string(int(step)), work);
}
} // namespace game
