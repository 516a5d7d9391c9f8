#pragma once

namespace game {
// Checks whether each lesson of the tutorial can be read, started and finished. Faults are logged.
void CheckLessons();
} // namespace game
