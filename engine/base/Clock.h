#pragma once
#include <cstdint>

#include "engine/base/DateTime.h"

namespace engine {
// Scaled, unscaled and real time, the frame number, and the calendar. Scaled and unscaled time advance at the start of
// each frame, in whole microseconds.
struct Clock {
    static constexpr float STEP = 0.02f; // scaled seconds of a physics step
    static constexpr std::int64_t STEP_MICROS = 20'000;

    static double scaled(); // seconds since the start
    static double unscaled();
    static double real(); // also advances within a frame, unless time is stepped
    static int frame();
    static float timeScale();
    static void SetTimeScale(float scale); // 0 stops the scaled clock only

    static DateTime now(); // local date and time; the only source of calendar time
    static DateTime utcNow();

    static std::int64_t scaledMicros();
    static std::int64_t unscaledMicros();

    // For the owner of the main loop. Without an argument, the calendar follows the device. Otherwise time is stepped,
    // and the calendar starts at the given moment.
    static void Restart(DateTime begin = {});
    static std::int64_t Advance(std::int64_t micros); // returns the scaled microseconds that passed
};
} // namespace engine
