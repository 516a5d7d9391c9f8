#pragma once

// Whether each lesson of the tutorial can be read, begun and ended. Faults go to the log.
void CheckLessons();
