#include "engine/host/DeviceSleep.h"

#include <chrono>
#include <utility>

namespace engine {
bool HasDeviceSlept()
{
    using std::chrono::system_clock;
    constexpr std::chrono::minutes SHORTEST_SLEEP{1};
    static system_clock::time_point last = system_clock::now();
    const system_clock::time_point now = system_clock::now();
    return now - std::exchange(last, now) > SHORTEST_SLEEP;
}
} // namespace engine
