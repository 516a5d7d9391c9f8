#pragma once

namespace engine {
// Registers everything flat and its part in the frame. Twice is harmless.
void StartUi();
void StopUi(); // before the window closes

struct FlatStatistics { // of the last frame
    int calls = 0, graphics = 0;
    double milliseconds = 0; // for layout and drawing, without what the graphics card does
    static const FlatStatistics& Last();
};
} // namespace engine
