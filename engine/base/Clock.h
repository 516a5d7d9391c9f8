#pragma once
#include <cstdint>

#include "engine/base/DateTime.h"

namespace engine {
// Four clocks and the calendar, all in whole microseconds and stepped together at each frame's start.
struct Clock {
    static constexpr float STEP = 0.02f; // scaled seconds of a physics step
    static constexpr std::int64_t STEP_MICROS = 20'000;

    static double scaled(); // seconds since the start
    static double unscaled();
    static double real(); // goes on within a frame, unless time is stepped by hand
    static int frame();
    static float timeScale();
    static void SetTimeScale(float scale); // 0 stops the scaled clock only

    static DateTime now(); // local date and time: the only source of the calendar
    static DateTime utcNow();

    static std::int64_t scaledMicros();
    static std::int64_t unscaledMicros();

    // For whoever owns the loop. Live: the calendar is the device's. Otherwise it begins at a given moment.
    static void Restart(DateTime begin = {});
    static std::int64_t Advance(std::int64_t micros); // returns the scaled microseconds that passed
};
} // namespace engine
