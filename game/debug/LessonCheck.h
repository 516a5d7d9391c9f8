#pragma once

namespace game {
// Whether each lesson of the tutorial can be read, begun and ended. Faults go to the log.
void CheckLessons();
} // namespace game
