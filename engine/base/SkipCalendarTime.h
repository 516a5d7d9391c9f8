#pragma once

namespace engine {
// Advances only the calendar, as if the device had been asleep. Call it between frames, to test the following days.
void SkipCalendarTime(double seconds);
} // namespace engine
