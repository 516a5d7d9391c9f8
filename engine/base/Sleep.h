#pragma once

namespace engine {
// Moves the calendar on and nothing else, as while a device sleeps. Without a device, between frames: to try out what
// waits for tomorrow.
void SleepFor(double seconds);
} // namespace engine
