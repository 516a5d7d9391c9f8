#include "engine/base/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>

#include "engine/base/Math.h"
#include "engine/base/SkipCalendarTime.h"

namespace engine {
namespace {
using Steady = std::chrono::steady_clock;

struct ClockState {
    std::int64_t scaled = 0, unscaled = 0;
    double scaledRest = 0; // fractions of a microsecond, so that a scale of 1/3 loses nothing
    int frame = 0;
    float scale = 1;
    DateTime begin;     // start of stepped time; none when live
    double skipped = 0; // seconds that were added to the calendar only
    Steady::time_point started = Steady::now();
} s_state;

const DateTime UNIX_BEGIN = DateTime::Of(1970, 1, 1);

DateTime DeviceTime(bool isLocal)
{
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const std::int64_t micros = std::chrono::duration_cast<std::chrono::microseconds>(now).count();
    std::int64_t offset = 0;
    if (isLocal) {
        const std::time_t seconds = std::time_t(micros / 1'000'000);
        std::tm local{};
        localtime_r(&seconds, &local);
        offset = local.tm_gmtoff;
    }
    return DateTime(UNIX_BEGIN.ticks() + micros * 10 + offset * DateTime::TICKS_PER_SECOND);
}
} // namespace

double Clock::scaled() { return double(s_state.scaled) / 1e6; }
double Clock::unscaled() { return double(s_state.unscaled) / 1e6; }
std::int64_t Clock::scaledMicros() { return s_state.scaled; }
std::int64_t Clock::unscaledMicros() { return s_state.unscaled; }
int Clock::frame() { return s_state.frame; }
float Clock::timeScale() { return s_state.scale; }
void Clock::SetTimeScale(float scale) { s_state.scale = scale > 0 && std::isfinite(scale) ? scale : 0; }

double Clock::real()
{
    return s_state.begin ? unscaled() : std::chrono::duration<double>(Steady::now() - s_state.started).count();
}

DateTime Clock::now()
{
    const DateTime time = s_state.begin ? DateTime(s_state.begin.ticks() + s_state.unscaled * 10) : DeviceTime(true);
    return time + s_state.skipped;
}

DateTime Clock::utcNow() { return s_state.begin ? now() : DeviceTime(false) + s_state.skipped; }
void SkipCalendarTime(double seconds) { s_state.skipped += seconds; }

void Clock::Restart(DateTime begin)
{
    s_state = {};
    s_state.begin = begin;
}

std::int64_t Clock::Advance(std::int64_t micros)
{
    ++s_state.frame;
    s_state.unscaled += micros;
    s_state.scaledRest += double(micros) * double(s_state.scale);
    const std::int64_t passed = ToLong(s_state.scaledRest);
    s_state.scaledRest -= double(passed);
    s_state.scaled += passed;
    return passed;
}
} // namespace engine
