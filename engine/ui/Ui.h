#pragma once

namespace engine {
// Registers everything flat and its part in the frame. Twice is harmless.
void StartUi();

struct FlatStatistics { // of the last frame
    int calls = 0, graphics = 0;
    static const FlatStatistics& Last();
};
} // namespace engine
