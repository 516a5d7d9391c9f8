#include "engine/host/Sleep.h"

#include <chrono>
#include <utility>

namespace engine {
bool HasSlept()
{
    using std::chrono::system_clock;
    constexpr std::chrono::minutes NAP{1};
    static system_clock::time_point last = system_clock::now();
    const system_clock::time_point now = system_clock::now();
    return now - std::exchange(last, now) > NAP;
}
} // namespace engine
